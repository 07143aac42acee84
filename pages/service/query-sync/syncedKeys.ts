/*
 * Translates between the page's query keys, made of path segments and options, and the flat keys
 * shared with the main process, with a dotted path and the input as text.
 */
import type { QueryKey } from "@tanstack/react-query"
import type { SyncedKey } from "#shared/desktop/query-sync/rpc.ts"
import { syncedQueries } from "#shared/desktop/query-sync/syncedProcedures.ts"
import { transformer } from "#shared/service/transformer.ts"

interface KeyOptions {
  readonly type?: unknown
  readonly input?: unknown
}

/** Null for a query that belongs to this page alone. */
export function toSyncedQuery(queryKey: QueryKey): SyncedKey | null {
  const [segments, options] = queryKey
  if (!Array.isArray(segments) || !isKeyOptions(options)) return null
  const { type, input } = options
  // Keys without one of these types, such as a bare path used as a filter, count as not synced.
  if (type !== "query" && type !== "infinite") return null
  const path = segments.join(".")
  return syncedQueries.has(path) ? { path, input: transformer.stringify(input), type } : null
}

/** The key under which the page has the query. */
export function toQueryKey({ path, input, type }: SyncedKey): QueryKey {
  const value: unknown = transformer.parse(input)
  // Without an input the property is left out: "chat.last" becomes [["chat", "last"], { type }].
  return [path.split("."), value === undefined ? { type } : { input: value, type }]
}

export const isKeyOptions = (options: unknown): options is KeyOptions =>
  typeof options === "object" && options !== null
