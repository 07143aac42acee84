/*
 * Draws a brief in the same box as a user's message, but without an action bar. Its label stands
 * above the text and also names the column for screen readers, and BotText draws the text as
 * markdown, links included.
 */
import { SentAt } from "../../../../talk/message-parts/index.ts"
import { MessageColumn } from "../../../../talk/messages/index.ts"
import type { SideItem } from "../../rows/Wake.ts"
import { useThreadHost } from "../ThreadHost.ts"
import { BotText } from "./BotText.tsx"
import { UserBox } from "./UserBox.tsx"

/** What the thread is to do, as another thread of the bot has put it. */
export function Brief({ item }: { readonly item: Extract<SideItem, { kind: "brief" }> }) {
  const { copy } = useThreadHost()
  const { id, at, text } = item
  return (
    <MessageColumn isQuestion hasBar={false} aria-label={copy.event.brief} data-message-id={id}>
      {at !== null && <SentAt date={new Date(at)} />}
      <UserBox>
        <p className="mb-1.5 text-ui-sm text-muted">{copy.event.brief}</p>
        <BotText text={text} className="text-read-sm" />
      </UserBox>
    </MessageColumn>
  )
}
