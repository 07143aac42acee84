import type { QueryClient, QueryFilters } from "@tanstack/react-query"
import { coalescedReload, type CoalescedReload } from "./coalescedReload.ts"

/** The procedures that list what waits for the user's answer. */
export interface PendingAskProcedures {
  readonly pendingAsks: { readonly list: { readonly pathFilter: () => QueryFilters } }
}

const reloads = new WeakMap<QueryClient, CoalescedReload>()

/** Asks come and go in bursts, and each change makes the list stale. */
export function createPendingAskCacheUtils(
  procedures: PendingAskProcedures,
  queryClient: QueryClient
): { readonly reloadSoon: () => void; readonly reloadNow: () => void } {
  const { reload, flush } = getOrCreateReload(queryClient, () =>
    queryClient.invalidateQueries(procedures.pendingAsks.list.pathFilter())
  )
  return { reloadSoon: reload, reloadNow: flush }
}

function getOrCreateReload(queryClient: QueryClient, run: () => Promise<unknown>): CoalescedReload {
  const known = reloads.get(queryClient)
  if (known) return known
  const reload = coalescedReload(run)
  reloads.set(queryClient, reload)
  return reload
}
