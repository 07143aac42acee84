import { keepForAccount } from "../../../service/account-change/index.ts"
import type { ChatRequestError } from "../errors/ChatRequestError.ts"
import type { SentRequest } from "./showUnsent.ts"

/** A request that has failed before the service could take it. */
export interface UnsentChatRequest {
  readonly input: SentRequest
  /** Who refused it: the service, or the gateway before it. Null when no answer came at all. */
  readonly httpFailure: "gateway" | "server" | null
}

/** By chat. They last as long as the page does. */
export const unsentChatRequests = new Map<string, UnsentChatRequest>()

keepForAccount({ reset: () => unsentChatRequests.clear() })

export function rememberUnsentChatRequest(
  chatId: string,
  input: SentRequest,
  answer?: Pick<ChatRequestError, "httpCode" | "internalCode">
): void {
  if (!answer || answer.httpCode === null) {
    unsentChatRequests.set(chatId, { input, httpFailure: null })
  } else if (input.request.mode === "append" && answer.httpCode >= 500) {
    const httpFailure = answer.internalCode === null ? "gateway" : "server"
    unsentChatRequests.set(chatId, { input, httpFailure })
  }
}
