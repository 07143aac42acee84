import { TRPCError } from "@trpc/server"
import {
  AppServerResponseError,
  AppServerSummaryRefusedError,
  AppServerUnknownCallbackError,
  InvalidPaginationCursorError
} from "../../agent-runtime/index.ts"
import { AttachmentPolicyError } from "../attachments/uploadNames.ts"
import { appServerErrorToProcedureError, procedureErrorCode } from "./procedureErrors.ts"

/** Any failure of this machine's backend that pages know. None for any other. */
export function toProcedureError(error: unknown): TRPCError | undefined {
  const code = codeOf(error)
  if (!code) return appServerErrorToProcedureError(error)
  return new TRPCError({ code, message: (error as Error).message, cause: error })
}

function codeOf(error: unknown): TRPCError["code"] | null {
  if (isCursorGone(error) || error instanceof AttachmentPolicyError) return "BAD_REQUEST"
  if (error instanceof AppServerUnknownCallbackError) return "NOT_FOUND"
  return error instanceof AppServerSummaryRefusedError ? procedureErrorCode(error.code) : null
}

/** The list or the history is another one than when the page before was read. */
export const isCursorGone = (error: unknown): boolean =>
  error instanceof InvalidPaginationCursorError ||
  (error instanceof AppServerResponseError && error.code === "stale_cursor")
