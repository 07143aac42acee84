/*
 * Draws a sent message and the bar below it. The words on screen come from UserWords, while the
 * bar copies a plain text built here from the same item, so a change to how notes or chips read
 * may be needed in both places.
 */
import { useTranslations } from "../../../../base/i18n/index.ts"
import { SentAt } from "../../../../talk/message-parts/index.ts"
import { MessageColumn } from "../../../../talk/messages/index.ts"
import { chipWordsOf, wordsText } from "../../chips/messageText.ts"
import type { UserItem } from "../../items/ThreadItem.ts"
import { withNotesInline } from "../../items/userText.ts"
import { useThreadHost } from "../ThreadHost.ts"
import { MessageActions } from "./MessageActions.tsx"
import { UserWords } from "./UserWords.tsx"

/** What the user has written to the bot. */
export function UserMessage({ item }: { readonly item: UserItem }) {
  const t = useTranslations("Bots.thread")
  const { botName, copy, writing } = useThreadHost()
  const { id, at, sessionKey, text, notes, files } = item
  const quoted = notes?.notes ?? []
  // Used for the copied text alone; UserWords splits text and notes again for itself. Notes
  // without a chip among the words come back as otherNotes and are handed to withNotesInline.
  const { words, otherNotes } = chipWordsOf(text, quoted)
  return (
    <MessageColumn isQuestion hasBar aria-label={t("from_user")} data-message-id={id}>
      {at !== null && <SentAt date={new Date(at)} />}
      {writing.quotes.renderQuotable({
        // Its key outlives the session that it was sent in.
        message: { id: sessionKey ?? id, role: "user", at },
        children: <UserWords text={text} notes={quoted} files={files} />
      })}
      <MessageActions text={withNotesInline(wordsText(words), otherNotes, botName, copy)} />
    </MessageColumn>
  )
}
