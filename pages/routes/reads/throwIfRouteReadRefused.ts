import type { QueryClient, QueryKey } from "@tanstack/react-query"
import { notFound } from "@tanstack/react-router"
import { extractProcedureErrorDetails } from "../../query/index.ts"

/** There is no such record, there cannot be one, or the user may not know that there is. */
const refusals: ReadonlySet<string> = new Set(["NOT_FOUND", "BAD_REQUEST", "FORBIDDEN"])

/** Shows the not-found screen when the service refused the record that a page is about. */
export function throwIfRouteReadRefused(queryClient: QueryClient, queryKey: QueryKey): void {
  const refusal = extractProcedureErrorDetails(queryClient.getQueryState(queryKey)?.error)
  if (!refusal) return
  // With this status "UNAUTHORIZED" is a missing right, not an expired session.
  if (refusals.has(refusal.code) || refusal.httpStatus === 403) throw notFound()
}
