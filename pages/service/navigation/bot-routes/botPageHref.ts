import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import { codeRoutes } from "../code-routes/codeRoutes.ts"

export const BOT_THREAD_PARAM = "thread"
export const BOT_DOCUMENT_PARAM = "document"
/** A question of the bot's that the page is to show. */
export const BOT_ASK_PARAM = "ask"
/** On the chief's page: somebody is about to tell it whom they need. */
export const BOT_HIRE_PARAM = "hire"

export interface BotPage {
  readonly threadId: string | null
  readonly documentPath: string | null
  readonly botId?: string
  readonly askId?: string | null
}

export function botPageHref({
  threadId,
  documentPath,
  botId = OSKA_BOT_ID,
  askId = null
}: BotPage): string {
  const query = new URLSearchParams()
  if (threadId !== null) query.set(BOT_THREAD_PARAM, threadId)
  if (documentPath !== null) query.set(BOT_DOCUMENT_PARAM, documentPath)
  if (askId !== null) query.set(BOT_ASK_PARAM, askId)
  const page = codeRoutes.kivet({ botId })
  return query.size === 0 ? page : `${page}?${query}`
}
