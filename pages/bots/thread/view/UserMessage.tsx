/*
 * Draws a message that the user has sent: its time, its words and a bar with a button to copy the
 * text. UserWords does the middle part from plain fields and knows nothing of the item. It puts
 * files first, then each quoted passage with its note, then the text, and keeps line breaks as
 * they were typed.
 */
import type { UserNote } from "#shared/records/bots/userMessages.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SentAt, UserMessageExpandableContent } from "../../../talk/message-parts/index.ts"
import {
  MessageColumn,
  MessageInteractionContainer,
  MessageInteractionSection
} from "../../../talk/messages/index.ts"
import type { UserItem } from "../items/ThreadItem.ts"
import { CopyButton } from "./CopyButton.tsx"
import { FileCards } from "./FileCards.tsx"

/** What the user has written to the bot. */
export function UserMessage({ item }: { readonly item: UserItem }) {
  const t = useTranslations("Bots.thread")
  // Parts of it may be missing. Without a time none is shown, and without notes an empty list is
  // passed on. A message can consist of files alone; its text is empty then, and the bar is
  // hidden, as there is nothing to copy.
  const { id, at, text, notes, files } = item
  return (
    <MessageColumn isQuestion hasBar aria-label={t("from_user")} data-message-id={id}>
      {at !== null && <SentAt date={new Date(at)} />}
      <UserWords text={text} notes={notes?.notes ?? []} files={files} />
      <MessageInteractionContainer isLastMessage={false} hide={text === ""}>
        <MessageInteractionSection className="-ms-1.5 gap-0.5">
          <CopyButton text={text} />
        </MessageInteractionSection>
      </MessageInteractionContainer>
    </MessageColumn>
  )
}

interface UserWordsProps {
  readonly text: string
  /**
   * A note can be empty: the passage then stands alone.
   */
  readonly notes: readonly UserNote[]
  /**
   * Only the shape counts, so files from different sources fit. An empty list draws no cards.
   */
  readonly files: readonly {
    readonly name: string
    readonly size: number
    readonly uri?: string | null
  }[]
}

/** As it was typed, with what was quoted and attached before it. */
export const UserWords = ({ text, notes, files }: UserWordsProps) => (
  <>
    {files.length > 0 && <FileCards files={files} className="-mx-hang mb-2" />}
    <div className="-mx-hang rounded-card-md bg-muted px-hang pt-3.25 pb-3.5 text-read-sm">
      <UserMessageExpandableContent>
        {notes.map(({ passage, note }, place) => (
          // Notes of a message never change.
          // oxlint-disable-next-line react/no-array-index-key
          <div key={place} className="mb-2">
            <blockquote
              dir="auto"
              className="border-s-2 ps-3 wrap-anywhere whitespace-pre-wrap text-muted"
            >
              {passage}
            </blockquote>
            {note && <p className="mt-1 wrap-anywhere whitespace-pre-wrap">{note}</p>}
          </div>
        ))}
        <div dir="auto" className="wrap-anywhere whitespace-pre-wrap">
          {text}
        </div>
      </UserMessageExpandableContent>
    </div>
  </>
)
