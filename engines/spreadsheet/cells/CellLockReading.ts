import { EXCEL_LIMITS } from "../base/excelLimits.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import type { CellLock } from "./cellLocks.ts"

/** Notes which cells of a sheet are locked otherwise than those behind them. Only its end tells whether that counts. */
export class CellLockReading {
  isProtected = false
  readonly #locks: CellLock[] = []
  /** Of the open row. Without a format of its own, it leaves that to the columns. */
  #isRowLocked: boolean | undefined

  addColumns(startColumn: number, endColumn: number, isLocked: boolean): void {
    this.add({ startRow: 0, endRow: EXCEL_LIMITS.rows - 1, startColumn, endColumn }, isLocked)
  }

  openRow(row: number, isLocked: boolean | undefined): void {
    this.#isRowLocked = isLocked
    if (isLocked === undefined) return
    const range = {
      startRow: row,
      endRow: row,
      startColumn: 0,
      endColumn: EXCEL_LIMITS.columns - 1
    }
    this.add(range, isLocked)
  }

  addCell(row: number, column: number, isLocked: boolean, isColumnLocked: boolean): void {
    if (isLocked === (this.#isRowLocked ?? isColumnLocked)) return
    const last = this.#locks.at(-1)
    const goesOn =
      last?.isLocked === isLocked && last.startRow === row && last.endColumn === column - 1
    const startColumn = goesOn ? last.startColumn : column
    if (goesOn) this.#locks.pop()
    this.add({ startRow: row, endRow: row, startColumn, endColumn: column }, isLocked)
  }

  add(range: SpreadsheetRange, isLocked: boolean): void {
    this.#locks.push({ ...range, isLocked })
  }

  finish(): readonly CellLock[] | undefined {
    return this.isProtected ? this.#locks : undefined
  }
}
