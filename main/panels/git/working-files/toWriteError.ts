/*
 * Sorts a failed write by its system error code into a rejection with a reason or a general write
 * error.
 */
import { WriteFileError, WriteRejected } from "#shared/desktop/modules/index.ts"

const NO_FILE_CODES = new Set(["ELOOP", "ENOTDIR", "EISDIR", "EINVAL"])

export function toWriteError(error: unknown): WriteRejected | WriteFileError {
  // An error object without a code gives the text "undefined", which matches no case below and
  // ends as the general error.
  const code = `${(error as NodeJS.ErrnoException).code}`
  if (code === "ENOENT") return new WriteRejected({ reason: "not_found" })
  if (NO_FILE_CODES.has(code)) return new WriteRejected({ reason: "not_file" })
  return new WriteFileError()
}
