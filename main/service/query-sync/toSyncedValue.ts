import type { SyncedValue } from "#shared/desktop/query-sync/rpc.ts"
import type { QueryCopy } from "./QueryCopies.ts"

interface WatchedCopy extends QueryCopy {
  readonly generation: number
}

/** The copy as one window sees it, which knows its own writes by their numbers. */
export function toSyncedValue(
  { value, writes, generation }: WatchedCopy,
  writer: string | undefined
): SyncedValue {
  if (!value || "clearedAt" in value) return value && { ...value, generation }
  return { ...value, generation, lastWrite: (writer && writes.get(writer)) || 0 }
}
