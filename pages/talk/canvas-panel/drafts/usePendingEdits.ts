import { useSyncExternalStore } from "react"
import type { PendingEdits } from "../../../editors/workbook/index.ts"

const hearNothing = () => () => {}

/** Whether the editor has changes that its draft doesn't have yet. */
export const usePendingEdits = (pending: PendingEdits | null): boolean =>
  useSyncExternalStore(pending?.subscribe ?? hearNothing, () => pending?.hasUnsaved() ?? false)
