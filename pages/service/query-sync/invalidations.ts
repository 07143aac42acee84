/*
 * Translates the page's invalidation filters into messages about the shared copies. A filter by
 * key is converted directly, while a bare predicate, which is a function, is first resolved to the
 * cached queries it matches.
 */
import type { InvalidateQueryFilters, QueryClient, QueryKey } from "@tanstack/react-query"
import type { Invalidation } from "#shared/desktop/query-sync/rpc.ts"
import { syncedQueries } from "#shared/desktop/query-sync/syncedProcedures.ts"
import { transformer } from "#shared/service/transformer.ts"
import { isKeyOptions, toSyncedQuery } from "./syncedKeys.ts"

/** What an invalidation of the page means for the copies that all windows share. */
export function toInvalidations(
  queryClient: QueryClient,
  filters: InvalidateQueryFilters = {}
): readonly Invalidation[] {
  // Such an invalidation is not passed on at all.
  if (filters.refetchType === "none") return []
  // No filter at all counts as the empty key, which means everything.
  if (filters.queryKey || !filters.predicate) {
    const invalidation = toInvalidationOfKey(filters.queryKey ?? [])
    return invalidation ? [invalidation] : []
  }
  return queryClient
    .getQueryCache()
    .findAll(filters)
    .flatMap(({ queryKey }) => {
      // Only synced queries in this page's cache can be named here, each exactly.
      const key = toSyncedQuery(queryKey)
      return key ? [{ ...key, path: key.path.split("."), isExact: true }] : []
    })
}

/** Null when no synced query can be meant. */
function toInvalidationOfKey(queryKey: QueryKey): Invalidation | null {
  if (queryKey.length === 0) return { path: [], input: null, type: null }
  const [path, options] = queryKey
  if (!isPath(path) || !isBeginningOfSynced(path)) return null
  if (options === undefined) return { path, input: null, type: null }
  if (!isKeyOptions(options)) return null
  const { type = null } = options
  if (type !== null && type !== "query" && type !== "infinite") return null
  // An absent input means every input, while an explicit undefined is stringified and names one
  // query.
  const input = "input" in options ? transformer.stringify(options.input) : null
  return { path, input, type }
}

const isPath = (path: unknown): path is readonly string[] =>
  Array.isArray(path) && path.every((segment) => typeof segment === "string")

function isBeginningOfSynced(path: readonly string[]): boolean {
  // The closing dot makes only whole segments match: "sett." does not begin "settings.get.", but
  // "settings." does.
  const beginning = path.map((segment) => `${segment}.`).join("")
  return [...syncedQueries].some((synced) => `${synced}.`.startsWith(beginning))
}
