import type { GdiPalette } from "../replay/GdiObject.ts"
import type { WorkBudget } from "../surface/WorkBudget.ts"

/** What a new entry costs, in pixels: a palette may grow and shrink thousands of times. */
const ENTRY_COST = 50

/** New entries are black. */
export function resizePalette({ entries }: GdiPalette, count: number, budget: WorkBudget): void {
  if (!budget.takePixels(Math.max(0, count - entries.length) * ENTRY_COST)) return
  while (entries.length < count) entries.push(0)
  entries.length = count
}
