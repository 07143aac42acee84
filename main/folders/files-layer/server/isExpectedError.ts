import { readErrorCode } from "../../disk-access/index.ts"
import { ToolRefusalError } from "../calls/toolErrors.ts"

/** "ERR" begins the codes of Node's own complaints about how it was called. */
const SYSTEM_ERROR_CODE = /^E(?!RR(?:_|$))[A-Z0-9]+$/

/** What may go wrong on any disk, or was refused on purpose. All else is a fault of ours. */
export function isExpectedError(error: unknown): boolean {
  if (error instanceof ToolRefusalError) return true
  if (error instanceof Error && error.name === "ZodError") return true
  if (error instanceof Error && error.cause !== undefined) return isExpectedError(error.cause)
  return SYSTEM_ERROR_CODE.test(readErrorCode(error) ?? "")
}
