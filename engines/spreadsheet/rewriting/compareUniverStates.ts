/*
 * Works out what a save must write for one worksheet, by setting the grid's present state against
 * the baseline read from the file. Contents, styles, rows and columns are compared only in touched
 * places, and everything for cells gathers in one map of intents. The order counts: edited
 * contents come first, then the values that array formulas put into neighbours, then cells freed
 * from merges, then formats, and last the arrays that lose their room, since later steps read what
 * earlier ones recorded. Edits that the file can't take end in an XlsxRefusalError.
 */
import type { ICellData, IColumnData, IRowData, IStyleData } from "@univerjs/core"
import { XlsxRefusalError } from "../../office-files/index.ts"
import {
  formatCellReference,
  formatRangeReference,
  parseRangeReference
} from "../base/cellReference.ts"
import { EXCEL_LIMITS } from "../base/excelLimits.ts"
import { ARRAY_FORMULA, NO, YES } from "../base/univerValues.ts"
import { haveCommonCells, overlapsBeyondAnchor } from "../base/worksheetPositions.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import type { FinalCellContent, FinalFormula, FinalScalar } from "../contents/FinalCellContent.ts"
import type { WriteOptions } from "../contents/toExcelFontName.ts"
import {
  assertStorableCellData,
  toFinalCellContent,
  toFinalScalarValue
} from "../contents/toFinalCellContent.ts"
import { toCellFormatEdits } from "../formats/toCellFormatEdits.ts"
import { combinesRanges } from "../formulas/combinesRanges.ts"
import {
  formulaNeedsArrayEvaluation,
  type OneCellNames
} from "../formulas/formulaNeedsArrayEvaluation.ts"
import { type FormulaTables, isWholeFormula } from "../formulas/isWholeFormula.ts"
import type { ArrayFormula, WorksheetPatchSource } from "../patching/PatchSource.ts"
import type { TouchedPlaces } from "../patching/UniverPatchSnapshot.ts"
import { cellKey } from "../snapshot/WorksheetSnapshot.ts"
import { findMovedAnnotations } from "./moveAnnotations.ts"
import type { BaselineWorksheet } from "./readSourceBaseline.ts"
import type { CellIntent, ColumnIntent, RowIntent, WorksheetIntent } from "./WorksheetIntent.ts"

export interface CompareOptions extends WriteOptions {
  /**
   * Divides widths in pixels to give the file's widths in characters, so it must not be zero.
   */
  readonly columnDigitWidthPixels: number
  readonly oneCellNames: OneCellNames
  /** In capitals. */
  readonly sheetNames: ReadonlySet<string>
  readonly tables: FormulaTables
}

interface ComparedStates {
  readonly baseline: BaselineWorksheet
  readonly final: WorksheetPatchSource
  readonly touched: TouchedPlaces
  readonly writeOptions: CompareOptions
}

/** What a save has to write of a sheet: what the grid has otherwise than the file, where somebody changed it. */
export function compareUniverStates({
  baseline,
  final,
  touched,
  writeOptions
}: ComparedStates): WorksheetIntent {
  // Without touched merges both lists are empty, and the later steps for uncovered cells do
  // nothing.
  const merges = touched.hasMerges ? compareMerges(baseline, final) : { added: [], removed: [] }
  assertNoTableIsMerged(baseline, merges.added)
  const cells = new Map<number, Map<number, CellIntent>>()
  // Merges a new intent into what the cell already has: a format joins a content recorded earlier,
  // and a later content replaces an earlier one. A content of null is kept as a key and means that
  // the cell is emptied.
  const own = (row: number, column: number, intent: CellIntent): void => {
    let owned = cells.get(row)
    if (!owned) cells.set(row, (owned = new Map()))
    owned.set(column, { ...owned.get(column), ...intent })
  }
  // The grid takes from the column and the row how a cell looks, and not how its number is written.
  forEachCell(touched.contents, (row, column) => {
    const intent = compareContents(baseline, final, { row, column }, writeOptions)
    if (!intent) return
    own(row, column, intent)
    // Only a cell that gets new content, not merely a new result or nothing at all, and has no
    // number format of its own. The edit from the inherited format to none keeps the row's or
    // column's number format from changing how the new value reads.
    const isPlain = intent.content && !final.getCellStyle(row, column)?.n
    const { n } = isPlain ? baseline.getInheritedStyle(row, column) : {}
    const format = n && toCellFormatEdits({ n }, {}, writeOptions)
    if (format) own(row, column, { format })
  })
  // Has to follow the loop above, because it looks up in the map whether the formula or one of its
  // neighbours was rewritten.
  for (const array of final.getArrayFormulas()) compareSpilledCells(baseline, array, cells, own)
  // What lay hidden under a merge isn't there for whoever sees it taken away.
  for (const range of merges.removed) {
    forEachCell([range], (row, column) => {
      const hidden = baseline.mergedCells[cellKey(row, column)]
      const isFirst = row === range.startRow && column === range.startColumn
      // The first cell of a merge was visible all along and is left out. For the others it is
      // enough that the file holds something there: the grid's present content is written over it,
      // or null where the grid has none.
      if (hidden && !isFirst && toFinalCellContent(withoutSharing(hidden), writeOptions)) {
        const content = toFinalCellContent(final.getCellData(row, column), writeOptions) ?? null
        own(row, column, { content })
      }
    })
  }
  forEachCell(touched.styles, (row, column) => {
    const inherited = baseline.getInheritedStyle(row, column)
    // Under a merge, a cell has a look that only the file knows.
    const isUncovered = merges.removed.some((range) => isWithin(range, { row, column }))
    const hidden = isUncovered ? baseline.mergedCells[cellKey(row, column)] : undefined
    const before = baseline.getStyle((hidden ?? baseline.getCell(row, column))?.s)
    const style = withoutNull(final.getCellStyle(row, column))
    // Nulls were dropped before, so a property that the grid sets to null falls back to the
    // inherited one. With an inherited bold and a cell style that has null for it, the cell still
    // counts as bold.
    const after = { ...inherited, ...style }
    // The same rule as for new contents: a filled cell without its own number format doesn't take
    // the inherited one.
    if (!style.n && hasContent(final.getCellData(row, column))) delete after.n
    const format = toCellFormatEdits({ ...inherited, ...before }, after, writeOptions)
    if (format) own(row, column, { format })
  })
  // Runs last, because it clears only those cells for which no step before has recorded a content
  // or a result.
  const releasedArrays = releaseArrays({ baseline, touched, writeOptions }, cells, own)
  const { showGridlines } = baseline.data
  // A sheet that doesn't say whether it shows gridlines counts as showing them.
  const isShown = final.isGridlinesShown()
  return {
    cells,
    releasedArrays,
    rows: compareIndexes(touched.rows, (row) =>
      compareRows(baseline.data.rowData[row], final.getRowData(row), baseline.data.defaultRowHeight)
    ),
    columns: compareIndexes(touched.columns, (column) =>
      compareColumns(
        baseline.data.columnData[column],
        final.getColumnData(column),
        baseline.data.defaultColumnWidth,
        writeOptions.columnDigitWidthPixels
      )
    ),
    addedMerges: merges.added,
    removedMerges: merges.removed,
    movedAnnotations: findMovedAnnotations(baseline.annotations, final.getAnnotatedRanges()),
    ...(touched.hasGridlines && isShown !== (showGridlines !== NO) && { showGridLines: isShown })
  }
}

function forEachCell(
  ranges: readonly SpreadsheetRange[],
  visit: (row: number, column: number) => void
): void {
  // Both ends of a range are included. A cell that lies in two ranges is visited twice, so a
  // visitor has to bear repetition.
  for (const { startRow, startColumn, endRow, endColumn } of ranges) {
    for (let row = startRow; row <= endRow; row++) {
      for (let column = startColumn; column <= endColumn; column++) visit(row, column)
    }
  }
}

const withoutSharing = (cell: ICellData): ICellData => ({ ...cell, si: null })

/**
 * Zero and false count as content, an empty string doesn't.
 */
const hasContent = (cell: ICellData | null): boolean =>
  Boolean(cell && (cell.f || cell.p || (cell.v ?? "") !== ""))

const withoutNull = (style: IStyleData | null): IStyleData =>
  Object.fromEntries(Object.entries(style ?? {}).filter(([, value]) => value !== null))

interface CellPlace {
  readonly row: number
  readonly column: number
}

const isWithin = (
  { startRow, startColumn, endRow, endColumn }: SpreadsheetRange,
  { row, column }: CellPlace
): boolean => row >= startRow && row <= endRow && column >= startColumn && column <= endColumn

/**
 * Gives undefined when there is nothing to write, a result alone when the formula stays, and
 * otherwise the whole content, with null for a cell that was emptied.
 */
function compareContents(
  baseline: BaselineWorksheet,
  final: WorksheetPatchSource,
  { row, column }: CellPlace,
  options: CompareOptions
): CellIntent | undefined {
  // Only the grid's side goes through withArray. A formula that gains a range there can therefore
  // differ from the old one although nobody changed it, which the branch for equal formulas sorts
  // out.
  const old = toFinalCellContent(baseline.getCell(row, column), options)
  const changed = withArray(
    toFinalCellContent(final.getCellData(row, column), options),
    baseline,
    final,
    { row, column },
    options
  )
  if (isSame(old, changed)) return undefined
  if (old?.kind === "formula" && changed?.kind === "formula" && old.formula === changed.formula) {
    // The grid lacks the function or the operator; whoever wrote the file knew it.
    if (
      changed.result?.kind === "error" &&
      (changed.result.value === "#NAME?" || combinesRanges(changed.formula))
    ) {
      return undefined
    }
    // The range is written with the formula, so a result alone wouldn't do when the formula now
    // fills other cells.
    if (fillsOtherRange(baseline, { row, column }, changed)) return { content: changed }
    return isSame(old.result, changed.result) ? undefined : { result: changed.result ?? null }
  }
  // From here on the cell gets another content, which must not happen to any cell of an array
  // whose values are merely cached.
  assertNotCachedDynamicArray(baseline, { row, column })
  if (changed?.kind === "formula" && !isWholeFormula(changed.formula, options)) {
    const place = `${baseline.worksheet.name}!${formatCellReference(column, row)}`
    throw new XlsxRefusalError("unstorable_content", `The formula of ${place} can't be read.`)
  }
  return { content: changed ?? null }
}

/**
 * Takes undefined and null for the same. It compares JSON texts, so objects with the same keys in
 * another order count as different.
 */
const isSame = (one: unknown, other: unknown): boolean =>
  JSON.stringify(one ?? null) === JSON.stringify(other ?? null)

/** A formula that comes to several values is marked, or other programs would take one of them. */
function withArray(
  content: FinalCellContent | undefined,
  { tables }: BaselineWorksheet,
  final: WorksheetPatchSource,
  { row, column }: CellPlace,
  { oneCellNames }: CompareOptions
): FinalCellContent | undefined {
  if (content?.kind !== "formula") return content
  const cell = { startRow: row, startColumn: column, endRow: row, endColumn: column }
  // The content was read from this very cell and is a formula, so the cell has data.
  const { ft, ref } = final.getCellData(row, column)!
  if (ft === ARRAY_FORMULA) {
    // It may have been moved since.
    const entered = (ref && parseRangeReference(ref)) || cell
    // The old reference gives only the size. An array entered for B2:B4 whose first cell is now D5
    // gets D5:D7, two rows beyond its start as before.
    const endRow = row + entered.endRow - entered.startRow
    const endColumn = column + entered.endColumn - entered.startColumn
    return { ...content, dynamicArrayRef: { ...cell, endRow, endColumn }, isFixedArray: true }
  }
  // Results belong to the formula in the first cell of their range, so a range that merely passes
  // through this cell isn't meant.
  const spilled = final
    .getArrayFormulas()
    .find(({ startRow, startColumn }) => startRow === row && startColumn === column)
  if (!spilled && !formulaNeedsArrayEvaluation(content.formula, oneCellNames)) return content
  // One that found no room fills its own cell alone, and other programs find none in tables and merged cells.
  const isBlocked =
    content.result?.value === "#SPILL!" ||
    (spilled !== undefined &&
      (overlapsBeyondAnchor(spilled, [
        ...tables.map(({ range }) => range),
        ...final.getMergeData()
      ]) ||
        hasOtherContent(final, spilled)))
  // A blocked formula, and one that needs array evaluation but has no spilled range, is still
  // marked as an array, with its own cell as the whole range.
  const { startRow, startColumn, endRow, endColumn } = (!isBlocked && spilled) || cell
  return { ...content, dynamicArrayRef: { startRow, startColumn, endRow, endColumn } }
}

/** The grid may not have noticed yet that somebody has just written there. */
function hasOtherContent(final: WorksheetPatchSource, range: SpreadsheetRange): boolean {
  const { startRow, startColumn, endRow, endColumn } = range
  for (let row = startRow; row <= endRow; row++) {
    for (let column = startColumn; column <= endColumn; column++) {
      const isFirst = row === startRow && column === startColumn
      if (!isFirst && hasContent(final.getCellData(row, column))) return true
    }
  }
  return false
}

/** Whether a formula of the file comes to more or fewer values than it did. */
function fillsOtherRange(
  { dynamicArrays }: BaselineWorksheet,
  { row, column }: CellPlace,
  { dynamicArrayRef }: FinalFormula
): boolean {
  // Says no when the file has no array here or the grid's formula carries no range; the caller
  // then compares results alone.
  const array = dynamicArrays[cellKey(row, column)]
  if (!array || !dynamicArrayRef) return false
  const isOneCell = dynamicArrayRef.endRow === row && dynamicArrayRef.endColumn === column
  // Of a formula without results in the file, the grid doesn't know the range before it has computed it.
  if (isOneCell && Object.keys(array.spilledCells).length === 0) return false
  return formatRangeReference(dynamicArrayRef) !== formatRangeReference(array.range)
}

/** What a formula has put into its neighbours is a result, too. */
function compareSpilledCells(
  { dynamicArrays }: BaselineWorksheet,
  array: ArrayFormula,
  cells: WorksheetIntent["cells"],
  own: (row: number, column: number, intent: CellIntent) => void
): void {
  const { startRow, startColumn, formula, results = [] } = array
  const old = dynamicArrays[cellKey(startRow, startColumn)]
  const contentOf = (row: number, column: number) => cells.get(row)?.get(column)?.content
  // Three cases: undefined when the formula's cell has no new content, null when it was emptied,
  // or what is written there.
  const written = contentOf(startRow, startColumn)
  // The range that the file will have after the save: the old one if the formula isn't rewritten,
  // the new one if it is, and none if something else takes its place. Values are written to
  // neighbours only where this matches the grid's range.
  const stored =
    written === undefined
      ? old?.range
      : written?.kind === "formula"
        ? written.dynamicArrayRef
        : undefined
  // In the file it may fill its own cell alone.
  if (!stored || formatRangeReference(stored) !== formatRangeReference(array)) return
  // Results come row by row, and the first belongs to the formula's own cell. For two rows of two
  // values from C3 on, the neighbours are D3, C4 and D4.
  const neighbours = results
    .flatMap((values, down) =>
      values.map((cell, across) => ({ row: startRow + down, column: startColumn + across, cell }))
    )
    .slice(1)
  // Somebody has written into one of them, and the formula will find no room.
  if (neighbours.some(({ row, column }) => contentOf(row, column))) return
  // Reads a neighbour's value as the result of the array's formula, not as something typed in.
  // File and grid values both pass through here, so that they compare alike.
  const toResult = (cell: ICellData | null | undefined): FinalScalar | null => {
    const computed = { ...cell, f: formula }
    assertStorableCellData(computed)
    return toFinalScalarValue(computed) ?? null
  }
  for (const { row, column, cell } of neighbours) {
    const result = toResult(cell)
    const before = old?.spilledCells[cellKey(row, column)]
    // With the formula unwritten, equal values stay as they are in the file. Once it is rewritten,
    // its neighbours are written too, even if their values are the same.
    if (!written && isSame(toResult(before), result)) continue
    // A neighbour recorded as emptied would keep its null beside the result, since intents are
    // merged. Here the value replaces that null as content.
    own(row, column, contentOf(row, column) === null ? { content: result } : { result })
  }
}

/**
 * A formula that has filled its neighbours leaves nothing there when it goes, or when somebody writes into one of them
 * and it finds no room any more. Gives the places of such formulas. Those for fixed cells change as a whole, or not at all.
 */
function releaseArrays(
  { baseline, touched, writeOptions }: Omit<ComparedStates, "final">,
  cells: WorksheetIntent["cells"],
  own: (row: number, column: number, intent: CellIntent) => void
): ReadonlySet<string> {
  const released = new Set<string>()
  for (const [key, { range, master, spilledCells }] of Object.entries(baseline.dynamicArrays)) {
    // New results or formats alone don't release an array; a new or emptied content inside its
    // range does.
    if (!hasNewContent(cells, range)) continue
    const { startRow: row, startColumn: column } = range
    const written = cells.get(row)?.get(column)?.content
    const isSameArray = written?.kind === "formula" && written.isFixedArray === true
    // A fixed array is left alone if only some of its cells were touched and it isn't itself
    // rewritten as a fixed array. For one in A1:A3, an edit of A2 alone stops here, while edits
    // that cover A1:A3 let it go.
    const isPart =
      master?.ft === ARRAY_FORMULA && !isSameArray && !isCovered(range, touched.contents)
    if (isPart) continue
    released.add(key)
    // The formula is still there but has lost its room. If it filled C3:C6 and somebody writes
    // into C5, then C3 keeps the formula with #SPILL! and a range of one cell, C4 and C6 are
    // emptied below, and C5 keeps the new content.
    const isKept = written === undefined
    const formula = isKept && toFinalCellContent(baseline.getCell(row, column), writeOptions)
    if (formula && formula.kind === "formula") {
      const dynamicArrayRef = { ...range, endRow: row, endColumn: column }
      const result = { kind: "error", value: "#SPILL!" } as const
      own(row, column, { content: { ...formula, result, dynamicArrayRef } })
    }
    for (const place of Object.keys(spilledCells)) {
      // Splits the key into row and column, so it relies on cellKey joining the two with a colon.
      const [spilledRow, spilledColumn] = place.split(":").map(Number)
      const { content, result } = cells.get(spilledRow!)?.get(spilledColumn!) ?? {}
      // A cell that has only a format recorded is still emptied, and keeps that format.
      if (content !== undefined || result !== undefined) continue
      own(spilledRow!, spilledColumn!, { content: null })
    }
  }
  return released
}

function isCovered(range: SpreadsheetRange, by: readonly SpreadsheetRange[]): boolean {
  let isWhole = true
  forEachCell([range], (row, column) => {
    // Several ranges may cover the cells together: A1:A2 and A3 cover A1:A3.
    isWhole &&= by.some((other) => isWithin(other, { row, column }))
  })
  return isWhole
}

function hasNewContent(
  cells: WorksheetIntent["cells"],
  { startRow, startColumn, endRow, endColumn }: SpreadsheetRange
): boolean {
  for (const [row, columns] of cells) {
    if (row < startRow || row > endRow) continue
    for (const [column, { content }] of columns) {
      // Null counts as well, because emptying a cell is a change of content.
      if (content !== undefined && column >= startColumn && column <= endColumn) return true
    }
  }
  return false
}

function assertNotCachedDynamicArray(
  { cachedDynamicArrays, worksheet }: BaselineWorksheet,
  { row, column }: CellPlace
): void {
  // Any cell of the cached range will do, not just the first, but the message names the first,
  // where the formula stands.
  const array = Object.values(cachedDynamicArrays).find(({ range }) =>
    isWithin(range, { row, column })
  )
  if (!array) return
  const { range, functions, refersOutside } = array
  const reasons = [
    ...functions,
    ...(refersOutside ? ["references to tables or other workbooks"] : [])
  ]
  const place = `${worksheet.name}!${formatCellReference(range.startColumn, range.startRow)}`
  throw new XlsxRefusalError(
    "cached_dynamic_array",
    `Cannot replace array formula cell ${place}: the viewer shows its cached values, it cannot compute ${reasons.join(", ")}.`
  )
}

function compareMerges(
  { data }: BaselineWorksheet,
  final: WorksheetPatchSource
): { readonly added: readonly SpreadsheetRange[]; readonly removed: readonly SpreadsheetRange[] } {
  // Merges are known by their references, so one that grew from A1:B2 to A1:B3 is removed under
  // the old reference and added under the new one.
  const before = new Map(data.mergeData.map((range) => [formatRangeReference(range), range]))
  const after = new Map(final.getMergeData().map((range) => [formatRangeReference(range), range]))
  return {
    added: Array.from(after).flatMap(([key, range]) => (before.has(key) ? [] : range)),
    removed: Array.from(before).flatMap(([key, range]) => (after.has(key) ? [] : range))
  }
}

/** Other programs take a table with merged cells for a damaged one. */
function assertNoTableIsMerged(
  { tables, worksheet }: BaselineWorksheet,
  merges: readonly SpreadsheetRange[]
): void {
  // Gets added merges only, so one that the file already has across a table doesn't stop a save.
  const merge = merges.find((range) => tables.some((table) => haveCommonCells(range, table.range)))
  if (!merge) return
  const place = `${worksheet.name}!${formatRangeReference(merge)}`
  throw new XlsxRefusalError("table_merge", `Cannot merge ${place}: a table is there.`)
}

function compareIndexes<Intent>(
  indexes: readonly number[],
  compare: (index: number) => Intent | undefined
): ReadonlyMap<number, Intent> {
  return new Map(
    indexes.flatMap((index) => {
      const intent = compare(index)
      // An index without an intent is left out, so the map holds only rows or columns with
      // something to write.
      return intent ? [[index, intent] as const] : []
    })
  )
}

const POINTS_PER_PIXEL = 0.75

function compareRows(
  before: Partial<IRowData> | undefined,
  after: Partial<IRowData> | null,
  defaultHeight: number
): RowIntent | undefined {
  // The grid doesn't name a height or width that is the usual one.
  const [old, height] = [before, after].map((row) =>
    row?.ia === NO ? (row.h ?? defaultHeight) : (row?.ah ?? row?.h)
  )
  const isHidden = after?.hd === YES
  const isShownAgain = !isHidden && before?.hd === YES
  // A fixed height of 40 pixels becomes 30 points with hasCustomHeight set. Null stands for no
  // known height, and is also written when a hidden row is shown again without one.
  const intent: RowIntent = {
    // The file may have no height at all for a hidden one.
    ...((old !== height || (isShownAgain && height === undefined)) && {
      height:
        height === undefined ? null : Math.min(height * POINTS_PER_PIXEL, EXCEL_LIMITS.rowHeight),
      hasCustomHeight: after?.ia === NO
    }),
    ...(isHidden !== (before?.hd === YES) && { isHidden })
  }
  return Object.keys(intent).length > 0 ? intent : undefined
}

function compareColumns(
  before: Partial<IColumnData> | undefined,
  after: Partial<IColumnData> | null,
  defaultWidth: number,
  digitWidth: number
): ColumnIntent | undefined {
  const isHidden = after?.hd === YES
  const hasChanged = isHidden !== (before?.hd === YES)
  // Hidden or shown again, a column keeps a width that can be seen.
  const width = after?.w ?? (hasChanged || before?.w !== undefined ? defaultWidth : undefined)
  // Widths are rounded to 1/256 of a character and held to the limit. With digits 7 pixels wide,
  // 145 pixels give 20.7142…, written as 5303/256 = 20.71484375.
  const intent: ColumnIntent = {
    ...(width !== undefined &&
      width !== before?.w && {
        width: Math.min(Math.round((width / digitWidth) * 256) / 256, EXCEL_LIMITS.columnWidth)
      }),
    ...(hasChanged && { isHidden })
  }
  return Object.keys(intent).length > 0 ? intent : undefined
}
