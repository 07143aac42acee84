import type { InfiniteData, Query, QueryClient } from "@tanstack/react-query"
import type { SyncedData } from "#shared/desktop/query-sync/rpc.ts"
import { transformer } from "#shared/service/transformer.ts"
import { firstPageOf } from "./firstPageOf.ts"
import type { QueryTimes } from "./QueryTimes.ts"

/** Puts a value of the main process in the place of the page's own. */
export function writePushed(
  queryClient: QueryClient,
  query: Query,
  { data: text, updatedAt, generation }: SyncedData,
  times: QueryTimes
): void {
  const time = times.of(query)
  const { known } = time
  // The window's own writes come back to it, too.
  if (known?.text !== text || known.data !== sharedPartOf(query.state.data)) {
    const pushed: unknown = transformer.parse(text)
    times.isWritingPushed = true
    try {
      queryClient.setQueryData(query.queryKey, keepLaterPages(query, pushed), { updatedAt })
    } finally {
      times.isWritingPushed = false
    }
    time.known = { data: sharedPartOf(query.state.data), text }
  }
  time.dataGeneration = generation
  time.dataAskedAt = updatedAt
  time.basedOn = updatedAt
}

/**
 * Keeps what was pushed while a fetch was under way, which may lack it. False when the fetched data
 * stays.
 */
export function keepNewerPushed(
  queryClient: QueryClient,
  query: Query,
  fetchStartedAt: number,
  times: QueryTimes
): boolean {
  const { pushed, writeAtFetch } = times.of(query)
  if (!pushed || (pushed.updatedAt <= fetchStartedAt && pushed.lastWrite <= writeAtFetch)) {
    return false
  }
  writePushed(queryClient, query, pushed, times)
  return true
}

/** The object that stands for a query's data when windows compare it: of long lists the first page. */
export const sharedPartOf = (data: unknown): unknown => firstPageOf(data)?.pages[0] ?? data

/**
 * The main process knows the first page only. The later ones, to which the user may have scrolled, stay
 * where they still follow on it.
 */
function keepLaterPages({ state, options }: Query, pushed: unknown): unknown {
  const first = firstPageOf(pushed)
  const local = state.data as InfiniteData<unknown> | undefined
  if (!first || !firstPageOf(local) || !local) return pushed
  const { getNextPageParam } = options as {
    readonly getNextPageParam?: (...page: unknown[]) => unknown
  }
  const { pages, pageParams } = first
  const next = getNextPageParam?.(pages[0], pages, pageParams[0], pageParams)
  if (next === undefined || next !== local.pageParams[1]) return pushed
  return {
    pages: [...pages, ...local.pages.slice(1)],
    pageParams: [...pageParams, ...local.pageParams.slice(1)]
  }
}
