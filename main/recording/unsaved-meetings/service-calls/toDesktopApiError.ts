/*
 * Flattens anything thrown into a plain object with a message and, where known, a status, a code
 * and the message of its cause. Unknown fields are left out instead of being set to undefined.
 */
import { TRPCClientError } from "@trpc/client"
import type { DesktopApiError } from "#shared/desktop/desktop-api/index.ts"
import { getErrorHttpStatus, readCallError } from "#shared/helpers/retry/index.ts"
import { messageOf } from "#shared/helpers/values/messageOf.ts"

/** A failure, as logs and pages are told of it. */
export function toDesktopApiError(error: unknown): DesktopApiError {
  // Status and code are read only from tRPC errors; a timeout brings just its message and cause.
  const isAnswer = error instanceof TRPCClientError
  const status = isAnswer ? getErrorHttpStatus(error) : null
  const code: unknown = isAnswer ? readCallError(error).data["code"] : undefined
  const cause = error instanceof Error ? error.cause : undefined
  return {
    message: messageOf(error),
    ...(status !== null && { status }),
    ...(typeof code === "string" && { code }),
    ...(cause instanceof Error && { cause: cause.message })
  }
}
