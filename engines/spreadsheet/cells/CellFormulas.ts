import type { ICellData } from "@univerjs/core"
import { XlsxRefusalError } from "../../office-files/index.ts"
import { formatRangeReference, parseRangeReference } from "../base/cellReference.ts"
import { ARRAY_FORMULA } from "../base/univerValues.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import { classifyOoxmlFormula } from "../formulas/classifyOoxmlFormula.ts"
import { readFormulaNeeds } from "../formulas/formulaFunctions.ts"
import { toUniverFormula } from "../formulas/toUniverFormula.ts"
import { countCellWork } from "../snapshot/putCell.ts"
import {
  cellKey,
  type DynamicArrays,
  type XlsxWorksheetSnapshot
} from "../snapshot/WorksheetSnapshot.ts"
import type { SpreadsheetTable } from "./readTables.ts"
import type { WorksheetContext } from "./WorksheetContext.ts"
import type { XlsxCellReading } from "./XlsxCellReading.ts"

/** In one sheet, of formulas that were entered for certain cells. The grid makes a value for each. */
const MAX_FIXED_CELLS = 100_000

/** The formulas of a sheet, some of which several cells share, and some of which fill several cells. */
export class CellFormulas {
  readonly #snapshot: XlsxWorksheetSnapshot
  readonly #context: WorksheetContext
  readonly #tables: readonly SpreadsheetTable[]
  /** By the index in the file: the grid's id of the latest formula with it. */
  readonly #sharedFormulae = new Map<number, string>()
  /** Cells whose shared formula hasn't come yet. */
  readonly #waiting = new Map<number, ICellData[]>()
  /** By column: the latest array that fills it. */
  readonly #openDynamicArrays: (OpenDynamicArray | undefined)[] = []
  #fixedCellCount = 0

  constructor(
    snapshot: XlsxWorksheetSnapshot,
    context: WorksheetContext,
    tables: readonly SpreadsheetTable[]
  ) {
    this.#snapshot = snapshot
    this.#context = context
    this.#tables = tables
  }

  /** Gives the content with the cell's formula. */
  put(cell: XlsxCellReading, content: ICellData): ICellData {
    const array = this.#openDynamicArrays[cell.column - 1]
    if (array && cell.row - 1 <= array.range.endRow) {
      array.spilledCells?.set(cellKey(cell.row - 1, cell.column - 1), content)
      return content.s ? { s: content.s } : {}
    }
    if (!cell.hasFormula) return content
    const formula = classifyOoxmlFormula({
      present: true,
      type: cell.formulaType,
      text: cell.formulaText,
      sharedIndex: cell.sharedIndex
    })
    switch (formula.kind) {
      case "ordinary":
        this.#noteFunctions(formula.text)
        content.f = this.#toUniverFormula(formula.text, cell)
        return content
      case "shared-master": {
        this.#noteFunctions(formula.text)
        // A file may use an index again for another formula.
        const isAgain = this.#sharedFormulae.has(formula.id)
        const id = isAgain ? `${formula.id}-${cellKey(cell.row, cell.column)}` : String(formula.id)
        this.#sharedFormulae.set(formula.id, id)
        this.#waiting.delete(formula.id)
        content.f = this.#toUniverFormula(formula.text, cell)
        content.si = id
        return content
      }
      case "shared-follower": {
        const id = this.#sharedFormulae.get(formula.id)
        content.si = id ?? String(formula.id)
        if (id === undefined) {
          const waiting = this.#waiting.get(formula.id)
          if (waiting) waiting.push(content)
          else this.#waiting.set(formula.id, [content])
        }
        return content
      }
      case "cached-only":
        if (formula.sourceKind === "array") this.#putArray(cell, content)
        return content
      default:
        return content
    }
  }

  /** Cells whose formula never came keep what the file says that it was. */
  finishSharedFormulas(): void {
    for (const cells of this.#waiting.values()) for (const cell of cells) delete cell.si
  }

  /** Dynamic ones fill as many cells as they come to. Those of the old kind fill the cells that the file says. */
  #putArray(cell: XlsxCellReading, content: ICellData): void {
    const { dynamicArrayIndexes, isImplementedFunction, recordDynamicArrays } = this.#context
    const row = cell.row - 1
    const column = cell.column - 1
    const range = parseRangeReference(cell.reference ?? "")
    const isOneCell = range?.startRow === range?.endRow && range?.startColumn === range?.endColumn
    const isDynamic = dynamicArrayIndexes.has(cell.metadataIndex ?? 0)
    const isAtStart = range?.startRow === row && range.startColumn === column
    if (!isDynamic && !(isAtStart && this.#hasRoomFor(range))) return

    const { functions, refersOutside } = readFormulaNeeds(cell.formulaText)
    const missing = this.#noteMissing(functions)
    const key = cellKey(row, column)
    if (!isImplementedFunction || missing.length > 0 || refersOutside) {
      if (recordDynamicArrays && range && (isDynamic || isOneCell)) {
        const record = { functions: Array.from(new Set(missing)).toSorted(), range, refersOutside }
        this.#snapshot.cachedDynamicArrays.set(key, record)
      }
      return
    }
    if (!isAtStart) {
      throw new XlsxRefusalError(
        "malformed_source",
        `Dynamic array formula range ${cell.reference} does not start at its cell.`
      )
    }
    content.f = this.#toUniverFormula(cell.formulaText, cell)
    if (!isDynamic) {
      content.ft = ARRAY_FORMULA
      if (!isOneCell) content.ref = formatRangeReference(range)
    }
    const spilledCells: OpenDynamicArray["spilledCells"] = recordDynamicArrays
      ? new Map()
      : undefined
    if (spilledCells) {
      this.#snapshot.dynamicArrays.set(key, { master: content, range, spilledCells })
    }
    if (!isOneCell) this.#openDynamicArray({ range, spilledCells })
  }

  /** A file may name any range. Where it names too many cells, they keep their values. */
  #hasRoomFor({ startRow, startColumn, endRow, endColumn }: SpreadsheetRange): boolean {
    this.#fixedCellCount += (endRow - startRow + 1) * (endColumn - startColumn + 1)
    return this.#fixedCellCount <= MAX_FIXED_CELLS
  }

  /** The grid fills the cells of its range itself. */
  #openDynamicArray(array: OpenDynamicArray): void {
    const { limits, totals } = this.#context
    for (let column = array.range.startColumn; column <= array.range.endColumn; column++) {
      countCellWork(this.#snapshot, limits, totals)
      this.#openDynamicArrays[column] = array
    }
  }

  /** Within a table, files may leave out its name. */
  #toUniverFormula(formula: string, { row, column }: XlsxCellReading): string {
    if (!formula.includes("[")) return toUniverFormula(formula)
    const table = this.#tables.find(
      ({ range }) =>
        row > range.startRow &&
        row <= range.endRow + 1 &&
        column > range.startColumn &&
        column <= range.endColumn + 1
    )
    return toUniverFormula(formula, table?.name)
  }

  #noteFunctions(formula: string): void {
    if (this.#context.isImplementedFunction) this.#noteMissing(readFormulaNeeds(formula).functions)
  }

  /** Gives those that the grid can't compute. */
  #noteMissing(functions: readonly string[]): readonly string[] {
    const { isImplementedFunction, unimplementedFunctions } = this.#context
    if (!isImplementedFunction) return []
    const missing = functions.filter((name) => !isImplementedFunction(name))
    for (const name of missing) unimplementedFunctions.add(name)
    return missing
  }
}

interface OpenDynamicArray {
  readonly range: SpreadsheetRange
  readonly spilledCells:
    | (DynamicArrays extends Map<string, infer Value> ? Value : never)["spilledCells"]
    | undefined
}
