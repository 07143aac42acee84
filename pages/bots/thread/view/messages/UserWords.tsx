/*
 * Draws what a user sent: files first, then a box with the notes that have no chip in the text,
 * then the text itself. chipWordsOf splits the text into strings and chips, and the result decides
 * the layout: plain text is broken into quotes and paragraphs, while text with chips stays one
 * paragraph, so that they stand in the line. With neither text nor notes there is no box, only the
 * files.
 */
import { useMemo } from "react"
import type { UserNote } from "#shared/records/bots/userMessages.ts"
import { sourceLabel } from "../../chips/chipWords.ts"
import { MessageChip } from "../../chips/MessageChip.tsx"
import { chipWordsOf } from "../../chips/messageText.ts"
import { blocksOf, withLocalTimes } from "../../items/userText.ts"
import { UserFiles, type SentFile } from "../cards/UserFiles.tsx"
import { useThreadHost } from "../ThreadHost.ts"
import { Quote, UserBox } from "./UserBox.tsx"

interface UserWordsProps {
  readonly text: string
  readonly notes: readonly UserNote[]
  readonly files: readonly SentFile[]
}

/** Letter by letter as it was typed, behind what was attached. Chips stand where they were. */
export function UserWords({ text, notes, files }: UserWordsProps) {
  const { words, otherNotes } = useMemo(() => chipWordsOf(text, notes), [text, notes])
  // No words at all count as one empty string. A list of just "Hi" goes to UserText, but a lone
  // chip, or "See " followed by a chip, goes to the paragraph, since UserText takes only a string.
  const [only = ""] = words
  return (
    <>
      <UserFiles files={files} />
      {(text !== "" || notes.length > 0) && (
        <UserBox>
          {otherNotes.map((note, place) => (
            // Notes of a message never change.
            // oxlint-disable-next-line react/no-array-index-key
            <Note key={place} note={note} />
          ))}
          {words.length < 2 && typeof only === "string" ? (
            <UserText text={only} />
          ) : (
            <p dir="auto" className="wrap-anywhere whitespace-pre-wrap">
              {words.map((word, place) =>
                typeof word === "string" ? (
                  word
                ) : (
                  // oxlint-disable-next-line react/no-array-index-key
                  <MessageChip key={place} chip={word} />
                )
              )}
            </p>
          )}
        </UserBox>
      )}
    </>
  )
}

/**
 * The remark in note.note may be empty and is then left out; the passage and its source are drawn
 * regardless.
 */
function Note({ note }: { readonly note: UserNote }) {
  const { botName, copy } = useThreadHost()
  return (
    <figure className="mb-3">
      <Quote text={note.passage} />
      <figcaption dir="auto" className="mt-1 truncate ps-3.5 text-ui-xs text-subtle">
        {sourceLabel(note, botName, copy)}
      </figcaption>
      {note.note && (
        <p dir="auto" className="mt-1.5 wrap-anywhere whitespace-pre-wrap">
          {note.note}
        </p>
      )}
    </figure>
  )
}

function UserText({ text }: { readonly text: string }) {
  const { copy } = useThreadHost()
  // Only quotes pass through withLocalTimes; paragraphs are shown just as blocksOf gives them.
  return blocksOf(text).map((block, place) =>
    block.kind === "quote" ? (
      // Sent words never move.
      // oxlint-disable-next-line react/no-array-index-key
      <Quote key={place} text={withLocalTimes(block.text, copy)} />
    ) : (
      <p
        // oxlint-disable-next-line react/no-array-index-key
        key={place}
        dir="auto"
        className="my-1 wrap-anywhere whitespace-pre-wrap first:mt-0 last:mb-0"
      >
        {block.text}
      </p>
    )
  )
}
