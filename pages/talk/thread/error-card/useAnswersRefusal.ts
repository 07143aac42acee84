import { useTranslations } from "../../../base/i18n/index.ts"
import { getChatRequestErrorInfo, useChat, useRateLimitMessage } from "../../conversation/index.ts"

/** The question says by itself that the service was not there. */
const connectionErrors: ReadonlySet<string> = new Set(["offline", "network", "server_error"])

/**
 * What the service says to answers that it does not take now. The question tells it, in place of a card
 * below the chat.
 */
export function useAnswersRefusal(): string | null {
  const { conversation, error } = useChat()
  const t = useTranslations("Chat")
  const toRateLimitMessage = useRateLimitMessage()
  if (!error || !conversation.hasUnsentAnswers || connectionErrors.has(error.category)) return null
  const { title } = getChatRequestErrorInfo({ t, error, hasUserFiles: false, appName: "" })
  return toRateLimitMessage(error, t("rate_limit.this_chat")) ?? title
}
