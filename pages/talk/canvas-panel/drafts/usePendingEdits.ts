import { useSyncExternalStore } from "react"
import { hearNothing } from "#shared/helpers/values/hearNothing.ts"
import type { PendingEdits } from "../../../editors/workbook/index.ts"

/** Whether the editor has changes that its draft doesn't have yet, and whether its totals are older than its numbers. */
export function usePendingEdits(pending: PendingEdits | null) {
  const subscribe = pending?.subscribe ?? hearNothing
  const isPending = useSyncExternalStore(subscribe, () => pending?.hasUnsaved() ?? false)
  const hasOldTotals = useSyncExternalStore(subscribe, () => pending?.hasOldTotals() ?? false)
  return { isPending, hasOldTotals }
}
