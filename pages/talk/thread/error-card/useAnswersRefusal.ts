import { useTranslations } from "../../../base/i18n/index.ts"
import { getChatRequestErrorInfo, useChat, useRateLimitMessage } from "../../conversation/index.ts"
import { isConnectionError } from "./isConnectionError.ts"

/**
 * What the service says to answers that it does not take now. The question tells it, in place of a card
 * below the chat. It knows by itself when there is no connection.
 */
export function useAnswersRefusal(): string | null {
  const { conversation, error } = useChat()
  const t = useTranslations("Chat")
  const toRateLimitMessage = useRateLimitMessage()
  if (!error || !conversation.hasUnsentAnswers || isConnectionError(error)) return null
  const { title } = getChatRequestErrorInfo({ t, error, hasUserFiles: false, appName: "" })
  return toRateLimitMessage(error, t("rate_limit.this_chat")) ?? title
}
