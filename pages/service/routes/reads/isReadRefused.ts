import { extractProcedureErrorDetails } from "../../query/index.ts"

/** There is no such record, there cannot be one, or the user may not know that there is. */
const refusals: ReadonlySet<string> = new Set(["NOT_FOUND", "BAD_REQUEST", "FORBIDDEN"])

/** Whether the service refused a read for good, so that asking again leads nowhere. */
export function isReadRefused(error: unknown): boolean {
  const refusal = extractProcedureErrorDetails(error)
  if (!refusal) return false
  // With this status "UNAUTHORIZED" is a missing right, not an expired session.
  return refusals.has(refusal.code) || refusal.httpStatus === 403
}
