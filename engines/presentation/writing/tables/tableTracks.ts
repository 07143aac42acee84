import { EditableElement, isTrue } from "../../../office-files/index.ts"
import { continuationCell, emptyCell } from "./newCells.ts"
import { columnsOf, rowsOf, scaleToTotal, sizesOf, sum, writeSizes } from "./tableGrid.ts"

export type TableAxis = "row" | "column"

/** How a merged cell counts its tracks, and how those that it covers say so. */
const MERGES = {
  row: { span: "rowSpan", covered: "vMerge" },
  column: { span: "gridSpan", covered: "hMerge" }
} as const

type Cells = readonly (readonly EditableElement[])[]

const cellsOf = (table: EditableElement): Cells =>
  rowsOf(table).map((row) => row.childrenNamed("tc"))

/** The new column takes that place. The table stays as wide as it is. */
export function insertColumn(table: EditableElement, index: number): void {
  const columns = columnsOf(table)
  const beside = Math.max(0, index - 1)
  const neighbour = columns[beside]
  if (!neighbour || index > columns.length) {
    throw new Error("table track insert no longer matches its grid")
  }
  const cells = cellsOf(table)
  const widths = sizesOf(columns, "w")
  const wider = widths.toSpliced(index, 0, widths[beside]!)
  const column = EditableElement.create(neighbour.name)
  insertAt(neighbour, column, columns[index])
  writeSizes(columnsOf(table), "w", scaleToTotal(wider, sum(widths)))
  resizeMerges(cells, "column", index, 1)
  let template: EditableElement | undefined
  for (const row of cells) {
    const cell = row[beside] ?? row.at(-1)
    if (!cell) continue
    if (!template || !isCovered(cell, "row")) template = visibleCell(row, cell, "column")
    const next = row[index]
    const isInside = next && isCovered(next, "column")
    insertAt(cell, isInside ? continuationCell(next) : emptyCell(template), next)
  }
}

/** The new row takes that place, and is as high as the one before it. */
export function insertRow(table: EditableElement, index: number): void {
  const rows = rowsOf(table)
  const beside = Math.max(0, index - 1)
  const neighbour = rows[beside]
  if (!neighbour || index > rows.length) {
    throw new Error("table track insert no longer matches its rows")
  }
  const cells = cellsOf(table)
  resizeMerges(cells, "row", index, 1)
  const row = EditableElement.create(neighbour.name, { h: neighbour.get("h") ?? "0" })
  let template: EditableElement | undefined
  for (const [column, cell] of cells[beside]!.entries()) {
    if (!template || !isCovered(cell, "column")) {
      const above = cells.slice(0, beside + 1).flatMap((cellsOfRow) => cellsOfRow[column] ?? [])
      template = visibleCell(above, cell, "row")
    }
    const next = cells[index]?.[column]
    const isInside = next && isCovered(next, "row")
    row.insert(isInside ? continuationCell(next) : emptyCell(template))
  }
  insertAt(neighbour, row, rows[index])
}

/** The others become wider: the table stays as wide as it is. */
export function deleteColumn(table: EditableElement, index: number): void {
  const columns = columnsOf(table)
  if (!columns[index] || columns.length < 2) {
    throw new Error("table track delete no longer matches its grid")
  }
  const widths = sizesOf(columns, "w")
  const cells = cellsOf(table)
  resizeMerges(cells, "column", index, -1)
  for (const row of cells) {
    const deleted = row[index]
    if (!deleted) continue
    handOver(deleted, row[index + 1], "column")
    deleted.remove()
  }
  columns[index].remove()
  writeSizes(columnsOf(table), "w", scaleToTotal(widths.toSpliced(index, 1), sum(widths)))
}

export function deleteRow(table: EditableElement, index: number): void {
  const rows = rowsOf(table)
  if (!rows[index] || rows.length < 2) {
    throw new Error("table track delete no longer matches its rows")
  }
  const cells = cellsOf(table)
  resizeMerges(cells, "row", index, -1)
  for (const [column, deleted] of cells[index]!.entries()) {
    handOver(deleted, cells[index + 1]?.[column], "row")
  }
  rows[index].remove()
}

/** Merged cells that reach over the track, and begin before it. */
function resizeMerges(cells: Cells, axis: TableAxis, index: number, by: 1 | -1): void {
  for (const [rowIndex, row] of cells.entries()) {
    for (const [column, cell] of row.entries()) {
      const start = axis === "row" ? rowIndex : column
      const span = spanOf(cell, axis)
      if (start < index && start + span > index) setSpan(cell, axis, span + by)
    }
  }
}

/** Where a merged cell loses its first track, the next one has its content from now on. */
function handOver(
  deleted: EditableElement,
  next: EditableElement | undefined,
  axis: TableAxis
): void {
  if (!next || !isCovered(next, axis) || isCovered(deleted, axis)) return
  const heir = deleted.clone()
  setSpan(heir, axis, spanOf(deleted, axis) - 1)
  next.replaceWith(heir)
}

/** The cell that people see where that one is. `line` has all before it. */
const visibleCell = (
  line: readonly EditableElement[],
  cell: EditableElement,
  axis: TableAxis
): EditableElement =>
  line.slice(0, line.indexOf(cell) + 1).findLast((one) => !isCovered(one, axis)) ?? cell

const isCovered = (cell: EditableElement, axis: TableAxis): boolean =>
  isTrue(cell.get(MERGES[axis].covered))

const spanOf = (cell: EditableElement, axis: TableAxis): number =>
  Math.max(1, Math.trunc(Number(cell.get(MERGES[axis].span))) || 1)

const setSpan = (cell: EditableElement, axis: TableAxis, span: number): void =>
  cell.set(MERGES[axis].span, span > 1 ? `${span}` : undefined)

/** Before `next`; behind the last one of its kind when there is none. */
function insertAt(
  sibling: EditableElement,
  added: EditableElement,
  next: EditableElement | undefined
): void {
  const parent = sibling.parent!
  const last = parent.childrenNamed(sibling.local).at(-1)!
  parent.insert(added, next ?? parent.elements[parent.elements.indexOf(last) + 1] ?? null)
}
