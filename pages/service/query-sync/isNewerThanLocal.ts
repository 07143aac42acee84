import type { Query } from "@tanstack/react-query"
import type { SyncedValue } from "#shared/desktop/query-sync/rpc.ts"
import type { QueryTimes } from "./QueryTimes.ts"

/** Whether a value of the main process counts more than the page's own data. */
export function isNewerThanLocal(query: Query, value: SyncedValue, times: QueryTimes): boolean {
  if (!value) return false
  const { dataGeneration, dataAskedAt } = times.of(query)
  if (dataGeneration !== undefined && dataGeneration < value.generation) return true
  return "clearedAt" in value ? value.clearedAt >= dataAskedAt : value.updatedAt > dataAskedAt
}
