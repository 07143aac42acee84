/*
 * Makes a ChatRequestError out of whatever ended a request: a refusing response, an error sent
 * within the answer, or something thrown. For an error within the answer, a code of the service's
 * own replaces the default one.
 */
import { ChatErrorCodes, type ChatError } from "#shared/records/chat/index.ts"
import { ChatCompletionFrontendError } from "../reply-stream/ChatCompletionFrontendError.ts"
import { isRecoverableNetworkError } from "../reply-stream/isChatRequestRecoverable.ts"
import { ChatRequestError, type ChatErrorCategory } from "./ChatRequestError.ts"
import { getChatHttpErrorResponse, readChatHttpErrorBody } from "./readHttpError.ts"

/**
 * Other statuses are split at 500: 503 becomes "server_error", 409 "refused".
 */
const categoryOfStatus: Readonly<Record<number, ChatErrorCategory>> = {
  401: "authentication",
  402: "payment_required",
  429: "rate_limit"
}

/** The service, or what stands before it, does not take a request. */
export async function toRefusalError(
  response: Response,
  requestPath: string
): Promise<ChatRequestError> {
  const { status, headers } = response
  // Number(null) would be 0 and promise a retry at once, so a missing header becomes NaN and then
  // null. A header holding a date ends as null too.
  const seconds = Number(headers.get("retry-after") ?? NaN)
  return new ChatRequestError({
    category: categoryOfStatus[status] ?? (status >= 500 ? "server_error" : "refused"),
    httpCode: status,
    phase: "request",
    body: await readChatHttpErrorBody(response),
    response: getChatHttpErrorResponse(response, requestPath),
    retryAfterSeconds: Number.isFinite(seconds) && seconds >= 0 ? seconds : null
  })
}

/** The service gives up an answer on its way. */
export const toAnswerError = (error: ChatError): ChatRequestError =>
  new ChatRequestError({
    category: "server_error",
    body: { code: ChatErrorCodes.CHAT_STREAM_INTERRUPTED, ...error }
  })

/** Anything else that can end a request. */
export function toChatRequestError(error: unknown, phase: "request" | "stream"): ChatRequestError {
  if (error instanceof ChatRequestError) return error
  // The wrapped error knows more, such as status and code, and is taken out as it is.
  if (error instanceof ChatCompletionFrontendError && error.cause instanceof ChatRequestError) {
    return error.cause
  }
  // Whatever is not a network failure counts as an interrupted answer, with the thrown value kept
  // as cause.
  if (!isRecoverableNetworkError(error)) {
    return new ChatRequestError({
      category: "server_error",
      internalCode: ChatErrorCodes.CHAT_STREAM_INTERRUPTED,
      phase,
      cause: error
    })
  }
  // Where the browser does not tell, the error stays "network".
  const isOffline = "onLine" in navigator && !navigator.onLine
  const category = isOffline ? "offline" : "network"
  return new ChatRequestError({ category, phase, cause: error })
}
