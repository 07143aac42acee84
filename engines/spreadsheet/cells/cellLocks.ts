import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"

/** Cells of a protected sheet. All others are locked, and of two that overlap the later one holds. */
export interface CellLock extends SpreadsheetRange {
  readonly isLocked: boolean
}

interface LockedSheet {
  readonly locks: readonly CellLock[]
  /** Only their first cells count. */
  readonly merges: readonly SpreadsheetRange[]
}

/** Nobody looks at more of them one by one. */
const MOST_CELLS = 1_000_000

export function hasLockedCells(
  { startRow, startColumn, endRow, endColumn }: SpreadsheetRange,
  { locks, merges }: LockedSheet
): boolean {
  const width = endColumn - startColumn + 1
  const count = width * (endRow - startRow + 1)
  if (!(count <= MOST_CELLS)) return true
  const locked = new Uint8Array(count).fill(1)
  const mark = (range: SpreadsheetRange, isLocked: boolean): void => {
    const first = Math.max(range.startColumn, startColumn) - startColumn
    const end = Math.min(range.endColumn, endColumn) - startColumn + 1
    const lastRow = Math.min(range.endRow, endRow)
    if (first >= end) return
    for (let row = Math.max(range.startRow, startRow); row <= lastRow; row++) {
      const at = (row - startRow) * width
      locked.fill(isLocked ? 1 : 0, at + first, at + end)
    }
  }
  for (const lock of locks) mark(lock, lock.isLocked)
  for (const merge of merges) {
    mark({ ...merge, startColumn: merge.startColumn + 1 }, false)
    mark({ ...merge, startRow: merge.startRow + 1 }, false)
  }
  return locked.includes(1)
}
