import type { UserNote } from "#shared/records/bots/userMessages.ts"
import { UserMessageExpandableContent } from "../../../../talk/message-parts/index.ts"
import { blocksOf, sourceOf } from "../../items/userText.ts"
import { FileCards, type CardFile } from "../cards/FileCards.tsx"
import { useThreadHost } from "../ThreadHost.ts"

interface UserWordsProps {
  readonly text: string
  readonly notes: readonly UserNote[]
  readonly files: readonly CardFile[]
}

/** Letter by letter as it was typed, behind what was quoted and attached. */
export function UserWords({ text, notes, files }: UserWordsProps) {
  return (
    <>
      <FileCards files={files} className="-mx-hang mb-2" />
      {(text !== "" || notes.length > 0) && (
        <div className="-mx-hang rounded-card-md bg-muted px-hang pt-3.25 pb-3.5 text-read-sm">
          <UserMessageExpandableContent>
            {notes.map((note, place) => (
              // Notes of a message never change.
              // oxlint-disable-next-line react/no-array-index-key
              <Note key={place} note={note} />
            ))}
            <UserText text={text} />
          </UserMessageExpandableContent>
        </div>
      )}
    </>
  )
}

function Note({ note }: { readonly note: UserNote }) {
  const { botName } = useThreadHost()
  return (
    <figure className="mb-3">
      <Quote text={note.passage} />
      <figcaption dir="auto" className="mt-1 truncate ps-3.5 text-ui-xs text-subtle">
        {sourceOf(note, botName)}
      </figcaption>
      {note.note && (
        <p dir="auto" className="mt-1.5 wrap-anywhere whitespace-pre-wrap">
          {note.note}
        </p>
      )}
    </figure>
  )
}

const Quote = ({ text }: { readonly text: string }) => (
  <blockquote
    dir="auto"
    className="border-s-2 border-default ps-3 wrap-anywhere whitespace-pre-wrap text-muted"
  >
    {text}
  </blockquote>
)

const UserText = ({ text }: { readonly text: string }) =>
  blocksOf(text).map((block, place) =>
    block.kind === "quote" ? (
      // Sent words never move.
      // oxlint-disable-next-line react/no-array-index-key
      <Quote key={place} text={block.text} />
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
