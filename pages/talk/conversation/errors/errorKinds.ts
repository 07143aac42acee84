import { ChatErrorCodes, type ChatMessage } from "#shared/records/chat/index.ts"
import type { ChatRequestError } from "./ChatRequestError.ts"

type ErrorCodes = Pick<ChatRequestError, "category" | "httpCode" | "internalCode">

export const isModelAtCapacityError = ({ internalCode }: ErrorCodes): boolean =>
  internalCode === ChatErrorCodes.MODEL_AT_CAPACITY

/** The service's scan of attached files has found something. */
export const isAttachmentBlockedError = ({ internalCode }: ErrorCodes): boolean =>
  internalCode === ChatErrorCodes.ATTACHMENT_BLOCKED

/** The user has asked as often as the plan allows for now. */
export const isMessageLimitError = ({ internalCode }: ErrorCodes): boolean =>
  internalCode === ChatErrorCodes.MESSAGE_LIMIT

/** The service already has what the request was about. */
export const isAlreadyHandledChatRequestError = ({ httpCode, internalCode }: ErrorCodes): boolean =>
  httpCode === 409 && internalCode !== ChatErrorCodes.CHAT_CHANGED

/** The maintenance page answers every request with it. */
export const isMaintenanceError = ({ httpCode }: ErrorCodes): boolean => httpCode === 423

/** Somebody has deleted the chat elsewhere. */
export const isChatGoneError = ({ httpCode }: ErrorCodes): boolean => httpCode === 404

/** The service would take the question in another form. */
export const isEditAvailable = (error: ErrorCodes): boolean =>
  isAttachmentBlockedError(error) || error.httpCode === 413 || error.httpCode === 422

/** The same request may succeed later. */
export const isRetryAvailable = (error: ErrorCodes): boolean =>
  !isEditAvailable(error) &&
  !isChatGoneError(error) &&
  error.httpCode !== 402 &&
  error.httpCode !== 403

/** Outcomes that a working service has, too. Nobody needs a report of them. */
export const isExpectedChatRequestError = (error: ErrorCodes): boolean =>
  expectedCategories.has(error.category) ||
  isModelAtCapacityError(error) ||
  isAttachmentBlockedError(error) ||
  isChatGoneError(error) ||
  isMaintenanceError(error)

const expectedCategories: ReadonlySet<string> = new Set<ChatRequestError["category"]>([
  "network",
  "offline",
  "rate_limit",
  "payment_required",
  "authentication",
  "computer"
])

/** The answer goes on once the user has allowed or answered something. */
export const isWaitingOnUser = ({ contentChunks }: Pick<ChatMessage, "contentChunks">): boolean =>
  contentChunks?.some(
    (chunk) =>
      (chunk.type === "task_callback" && chunk.result.status === "pending") ||
      (chunk.type === "tool_call" && chunk.confirmationStatus === "pending")
  ) ?? false
