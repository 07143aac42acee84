/*
 * Decides how a failed request shows: as a notice, as a list of actions, or as the error below the
 * conversation. The three choices are independent of each other but share the predicates of
 * errorKinds, so a change to one of those can move all of them. The checks run from special to
 * general, and their order is part of the result.
 */
import { ChatErrorCodes, type ChatMessage } from "#shared/records/chat/index.ts"
import { ChatRequestError } from "./ChatRequestError.ts"
import {
  isAlreadyHandledChatRequestError,
  isEditAvailable,
  isMessageLimitError,
  isModelAtCapacityError,
  isRetryAvailable,
  isWaitingOnUser
} from "./errorKinds.ts"
import { getChatRequestErrorInfo } from "./getChatRequestErrorInfo.ts"

export type ChatErrorNoticeKind =
  | "offline"
  | "network_request"
  | "network_stream"
  | "server_error"
  | "unexpected"

/** Which notice an error gets that the card has no words of its own for. */
export function getChatErrorNoticeKind(
  error: ChatRequestError,
  hasUserFiles = false
): ChatErrorNoticeKind | null {
  const { category, httpCode, internalCode, phase } = error
  if (category === "offline") return "offline"
  if (category === "network") return phase === "request" ? "network_request" : "network_stream"
  // Trying again as is would not help here. Without this line a plain 422 would go on to
  // "unexpected", as its card subject is "error_other".
  if (isEditAvailable(error) || !isRetryAvailable(error)) return null
  if (internalCode === ChatErrorCodes.CHAT_STREAM_INTERRUPTED) return "server_error"
  // The translator hands back the key itself, so the title tells which subject was chosen, in no
  // language.
  const { title } = getChatRequestErrorInfo({ t: (key) => key, error, hasUserFiles, appName: "" })
  if (title !== "message_error_card.error_other.title") return null
  // A 500 gives "server_error" and a bare 409 "unexpected". A missing status counts as 0.
  return category === "server_error" || (httpCode ?? 0) >= 500 ? "server_error" : "unexpected"
}

export type ChatRequestErrorAction =
  | "sign_in"
  | "show_error"
  | "show_usage_limit"
  | "refresh_messages"

/** What the chat does about an error, in this order. */
export function selectChatRequestErrorActions(
  error: ChatRequestError,
  /** "chat_http_request" is the chat's own request. */
  scope: string,
  { isSignedIn = true }: { readonly isSignedIn?: boolean } = {}
): readonly ChatRequestErrorAction[] {
  if (error.category === "authentication" && scope === "chat_http_request") return ["sign_in"]
  if (isModelAtCapacityError(error)) return [isSignedIn ? "show_error" : "show_usage_limit"]
  if (error.category === "payment_required") return ["show_error"]
  if (error.category === "rate_limit") {
    // Someone signed out gets the usage limit even when the code names the message limit.
    return [isSignedIn && isMessageLimitError(error) ? "show_error" : "show_usage_limit"]
  }
  // CHAT_CHANGED is excluded from this check, so its 409 reaches the next line and is also shown.
  if (isAlreadyHandledChatRequestError(error)) return ["refresh_messages"]
  return error.internalCode === ChatErrorCodes.CHAT_CHANGED
    ? ["refresh_messages", "show_error"]
    : ["show_error"]
}

export interface ChatRequestErrorDisplay {
  readonly error: ChatRequestError
  readonly hasUserFiles: boolean
  readonly messageToEdit: ChatMessage | null
}

/** The error that stands below the conversation, if any. */
export function selectChatRequestErrorDisplay({
  chatRequestError,
  messages,
  isGenerating,
  isReadOnly
}: {
  readonly chatRequestError: ChatRequestError | null
  /** As shown, the oldest first. */
  readonly messages: readonly ChatMessage[]
  readonly isGenerating: boolean
  readonly isReadOnly: boolean
}): ChatRequestErrorDisplay | null {
  const last = messages.at(-1)
  // Null when no user message is loaded, and then there are no files either.
  const messageToEdit = messages.findLast(({ role }) => role === "user") ?? null
  const display = { hasUserFiles: (messageToEdit?.files.length ?? 0) > 0, messageToEdit }
  const answer = last?.role === "assistant" ? last : null
  // An answer still being written, or one waiting for the user, does not make an error stale.
  const isAnswered = answer?.generationStatus === "success" && !isWaitingOnUser(answer)
  // A stale error is passed over, not final: a failed last answer can still give one below.
  if (chatRequestError && !isStale(chatRequestError, isAnswered)) {
    return { ...display, error: chatRequestError }
  }
  const isFailedAnswer = answer?.generationStatus === "error"
  return isFailedAnswer && !isGenerating && !isReadOnly
    ? { ...display, error: failedAnswerError }
    : null
}

const isStale = (error: ChatRequestError, isAnswered: boolean): boolean =>
  isAlreadyHandledChatRequestError(error) ||
  (isAnswered && error.internalCode !== ChatErrorCodes.CHAT_CHANGED)

/** For an answer that had failed before the chat was opened. */
const failedAnswerError = new ChatRequestError({ category: "server_error", httpCode: 500 })
