import type { BotNote } from "./BotNote.ts"

/** Names the bot and its ask in the inbox's address. */
export const INBOX_BOT_PARAM = "bot"
export const INBOX_ITEM_PARAM = "ask"

/** Where a bot is met, and what it has told: in the inbox, at the card that it is about. */
export function botNotificationRoute(
  { inboxItemId }: Pick<BotNote, "inboxItemId">,
  botId: string
): string {
  if (inboxItemId == null) return "/code/inbox"
  const bot = `${INBOX_BOT_PARAM}=${encodeURIComponent(botId)}`
  return `/code/inbox?${bot}&${INBOX_ITEM_PARAM}=${encodeURIComponent(inboxItemId)}`
}
