import { isNetworkError } from "./isNetworkError.ts"
import { extractProcedureErrorDetails } from "./procedureErrorDetails.ts"

/** The user was asked for a folder and gave none, or took the right to it back. */
const EXPECTED_DESKTOP_FOLDER_ACCESS_IPC_ERROR = /\bdesktop-folder-access:[\w-]+\b/

const expectedReasons: ReadonlySet<unknown> = new Set([
  "config_change_refused",
  "oska_home_access_denied"
])

/** The main process shows these itself. */
const REWIND_REFUSAL_CODES_MAIN_HANDLES: ReadonlySet<string> = new Set([
  "CONFLICT",
  "PRECONDITION_FAILED"
])

/** Records that people open by an old link. */
const oftenMissing: ReadonlySet<string | null> = new Set([
  "chat.byId",
  "canva.all",
  "projects.byId",
  "sessions.byId"
])

/** Whether a failure belongs to the life of the app, so that nobody needs a report of it. */
export function isExpectedRequestError(error: unknown): boolean {
  if (!(error instanceof Error)) return false
  if (error.name === "AbortError") return true
  if (EXPECTED_DESKTOP_FOLDER_ACCESS_IPC_ERROR.test(error.message)) return true
  if (isNetworkError(error)) return true
  const details = extractProcedureErrorDetails(error)
  if (!details) return false
  const { code, httpStatus, path, reason } = details
  if (expectedReasons.has(reason)) return true
  if (reason === "session_rewind_refused" && REWIND_REFUSAL_CODES_MAIN_HANDLES.has(code)) {
    return true
  }
  if (path === "integrations.verify" && code === "BAD_REQUEST") return true
  if (oftenMissing.has(path) && code === "NOT_FOUND") return true
  // An expired session. With these two statuses it is a missing right, or the wrong address.
  return code === "UNAUTHORIZED" && httpStatus !== 403 && httpStatus !== 421
}
