import type { QueryClient, QueryKey } from "@tanstack/react-query"
import { invalidateSidebarQueries } from "./refreshSidebarQueries.ts"

interface SnapshotEntry {
  readonly queryKey: QueryKey
  /** Before the edit. */
  readonly data: unknown
  /** How often the result had been written right after the edit. */
  readonly updateCount: number
}

/** What an edit ahead of the service has changed, for the case that the service refuses it. */
export type QueriesSnapshot = readonly SnapshotEntry[]

/** Changes all matching results and tells how to undo it. */
export function editQueries<Data>(
  queryClient: QueryClient,
  queryKey: QueryKey,
  change: (data: Data, queryKey: QueryKey) => Data
): QueriesSnapshot {
  return queryClient.getQueriesData<Data>({ queryKey }).flatMap(([queryKey, data]) => {
    const changed = data === undefined ? data : change(data, queryKey)
    if (changed === data) return []
    queryClient.setQueryData(queryKey, changed)
    const updateCount = queryClient.getQueryState(queryKey)?.dataUpdateCount ?? 0
    return [{ queryKey, data, updateCount }]
  })
}

/** Puts back what nobody has written since, and reads everything again. */
export function restoreQueriesSnapshot(queryClient: QueryClient, snapshot: QueriesSnapshot): void {
  for (const { queryKey, data, updateCount } of snapshot) {
    if (queryClient.getQueryState(queryKey)?.dataUpdateCount === updateCount) {
      queryClient.setQueryData(queryKey, data)
    }
  }
  invalidateSidebarQueries(
    queryClient,
    snapshot.map(({ queryKey }) => queryKey)
  )
}
