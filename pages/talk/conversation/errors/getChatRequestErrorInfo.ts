/*
 * Turns an error into the title and text of its card. The error is first sorted into one subject,
 * and that subject forms both translation keys, so title and text can't drift apart. A new subject
 * needs both texts under its name. "error_other" is also a signal: getChatErrorNoticeKind takes it
 * to mean that the card has nothing specific to say.
 */
import { ChatErrorCodes } from "#shared/records/chat/index.ts"
import type { ChatRequestError } from "./ChatRequestError.ts"
import {
  isAttachmentBlockedError,
  isChatGoneError,
  isMaintenanceError,
  isMessageLimitError,
  isModelAtCapacityError
} from "./errorKinds.ts"
import { getRequestSizeLimit } from "./getRequestSizeLimit.ts"

type ErrorText = Pick<
  ChatRequestError,
  "category" | "httpCode" | "internalCode" | "message" | "phase"
>

/** The texts of the `Chat` namespace, or whatever stands for them. */
export type TranslateErrorText = (
  key: `message_error_card.${ErrorSubject}.${"title" | "text"}`,
  values: { readonly appName: string; readonly limit: string }
) => string

export interface ChatRequestErrorInfo {
  readonly title: string
  readonly text: string
}

/** What the error card says: what happened, and what the user can do. */
export function getChatRequestErrorInfo({
  t,
  error,
  hasUserFiles,
  appName
}: {
  readonly t: TranslateErrorText
  readonly error: ErrorText
  readonly hasUserFiles: boolean
  readonly appName: string
}): ChatRequestErrorInfo {
  const subject = findSubject(error, hasUserFiles)
  // The message is the service's own detail if it sent one. When it names no size, the limit is
  // empty, and "error_size" is not chosen for the same reason.
  const values = { appName, limit: getRequestSizeLimit(error.message) ?? "" }
  return {
    title: t(`message_error_card.${subject}.title`, values),
    text: t(`message_error_card.${subject}.text`, values)
  }
}

type ErrorSubject =
  | "offline"
  | "error_request"
  | "error_stream"
  | "error_computer"
  | "error_authentication"
  | "error_payment"
  | "error_capacity"
  | "error_message_limit"
  | "error_rate_limit"
  | "error_chat_changed"
  | "error_maintenance"
  | "error_moved"
  | "error_attachment"
  | "error_size"
  | "error_files"
  | "error_length"
  | "error_gone"
  | "error_read_only"
  | "error_other"

/**
 * The first match wins, so special cases stand before general ones.
 */
function findSubject(error: ErrorText, hasUserFiles: boolean): ErrorSubject {
  if (error.category === "offline") return "offline"
  if (error.category === "network") {
    return error.phase === "request" ? "error_request" : "error_stream"
  }
  if (error.category === "computer") return "error_computer"
  if (error.category === "authentication") return "error_authentication"
  if (error.category === "payment_required") return "error_payment"
  if (isModelAtCapacityError(error)) return "error_capacity"
  // Has to come before the check of the category: a 429 with this code would otherwise read as a
  // plain rate limit.
  if (isMessageLimitError(error)) return "error_message_limit"
  if (error.category === "rate_limit") return "error_rate_limit"
  if (error.internalCode === ChatErrorCodes.CHAT_CHANGED) return "error_chat_changed"
  if (isMaintenanceError(error)) return "error_maintenance"
  if (error.httpCode === 421) return "error_moved"
  if (isAttachmentBlockedError(error)) return "error_attachment"
  // A named size beats the bare status: a 413 saying "exceeds 10 MB" gives "error_size", one
  // without a size is put down to the files or to the length of the text.
  if (getRequestSizeLimit(error.message)) return "error_size"
  if (error.httpCode === 413) return hasUserFiles ? "error_files" : "error_length"
  if (isChatGoneError(error)) return "error_gone"
  return error.httpCode === 403 ? "error_read_only" : "error_other"
}
