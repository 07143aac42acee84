import { BOT_PAGE_ROUTE, OSKA_BOT_ID } from "./botIds.ts"
import type { BotNote } from "./BotNote.ts"

/** Names the bot and its ask in the inbox's address. */
export const INBOX_BOT_PARAM = "bot"
export const INBOX_ITEM_PARAM = "ask"

/** Where a bot is met, and what it has told: an ask in the inbox, all else on the bot's page. */
export function botNotificationRoute(
  { inboxItemId, threadId, document }: Partial<BotNote>,
  botId: string
): string {
  if (inboxItemId != null) {
    const bot = `${INBOX_BOT_PARAM}=${encodeURIComponent(botId)}`
    return `/code/inbox?${bot}&${INBOX_ITEM_PARAM}=${encodeURIComponent(inboxItemId)}`
  }
  const page =
    botId === OSKA_BOT_ID ? BOT_PAGE_ROUTE : `${BOT_PAGE_ROUTE}/${encodeURIComponent(botId)}`
  const query = Object.entries({ thread: threadId, document }).flatMap(([name, value]) =>
    value ? `${name}=${encodeURIComponent(value)}` : []
  )
  return query.length === 0 ? page : `${page}?${query.join("&")}`
}
