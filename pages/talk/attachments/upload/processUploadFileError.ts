/*
 * Picks a text for rate limits and forbidden uploads, and wraps the error in one that carries it,
 * with the original as its cause. Errors come in two shapes, from a plain upload request or from
 * the tRPC client, and the limit is read differently from each.
 */
import { TRPCClientError } from "@trpc/client"
import { readRateLimit } from "../../../service/query/index.ts"
import { FileUploadRequestError } from "../../../service/storage-transfer/index.ts"
import type { TranslateChat } from "../TranslateChat.ts"
import { getFileUploadRateLimitMessage, readRateLimitOfBody } from "./rateLimit.ts"
import { UserFacingFileUploadError } from "./UserFacingFileUploadError.ts"

/** Gives an error a message where there is one to give. Any other stays as it is. */
export function processUploadFileError(error: unknown, t: TranslateChat): unknown {
  const message = getMessage(error, t)
  return message === null ? error : new UserFacingFileUploadError(message, { cause: error })
}

function getMessage(error: unknown, t: TranslateChat): string | null {
  if (error instanceof FileUploadRequestError && error.status === 429) {
    return getFileUploadRateLimitMessage(readRateLimitOfBody(error.responseText), t)
  }
  // An error that already has a user-facing message also leaves here, so it is not wrapped twice.
  if (!(error instanceof TRPCClientError)) return null
  const { code } = (error.data ?? {}) as { readonly code?: unknown }
  if (code === "TOO_MANY_REQUESTS") {
    return getFileUploadRateLimitMessage(readRateLimit(error), t)
  }
  return code === "FORBIDDEN" ? t("file_upload.error_uploads_disabled") : null
}
