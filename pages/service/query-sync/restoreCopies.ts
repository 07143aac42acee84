import type { QueryClient } from "@tanstack/react-query"
import type { RestoredEntry, RestoreKey } from "#shared/desktop/query-sync/rpc.ts"
import type { QuerySyncRuntime } from "./querySyncLink.ts"
import type { SharedQueries } from "./SharedQueries.ts"
import { toQueryKey } from "./syncedKeys.ts"
import { writePushed } from "./writePushed.ts"

/**
 * A window shows itself without copies rather than later than this. It is long since the same main process
 * asks the service: a window that gives up early only waits longer.
 */
export const restoreTimeoutMs = 5000

export type RestoreAnswer =
  | { readonly outcome: "restored"; readonly entries: readonly RestoredEntry[] }
  | { readonly outcome: "failed"; readonly cause: unknown }
  | { readonly outcome: "timeout" }

/** Asks the main process for its copies of some queries, and does not wait long for them. */
export function askForCopies(
  runtime: QuerySyncRuntime,
  keys: readonly RestoreKey[]
): Promise<RestoreAnswer> {
  return new Promise((resolve) => {
    const timer = setTimeout(() => resolve({ outcome: "timeout" }), restoreTimeoutMs)
    const fail = (cause: unknown): void => resolve({ outcome: "failed", cause })
    runtime
      .command("querySync.restore", { keys })
      .then(
        (result) =>
          result.ok
            ? resolve({ outcome: "restored", entries: result.value.entries })
            : fail(result.error),
        fail
      )
      .finally(() => clearTimeout(timer))
  })
}

/** Fills the queries that have no data yet. Gives the entries that were of use. */
export function writeEntries(
  entries: readonly RestoredEntry[],
  queryClient: QueryClient,
  queries: SharedQueries
): readonly RestoredEntry[] {
  return entries.filter((entry) => {
    if (entry.generation < queries.generation) return false
    queries.learnGeneration(entry.generation)
    const queryKey = toQueryKey(entry)
    const query = queryClient.getQueryCache().build(queryClient, { queryKey })
    if (query.state.data !== undefined) return false
    writePushed(queryClient, query, { ...entry, lastWrite: 0 }, queries.times)
    return true
  })
}
