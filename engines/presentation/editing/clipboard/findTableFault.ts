/*
 * Checks that the merged cells of a table fit its grid, and returns the first fault as text or
 * undefined. Rows are read into plain spans, then walked in reading order while a set collects the
 * places that earlier cells reach over. The table is changed on the way, too: cells without a text
 * body get an empty one.
 */
import { childOf, parsePortable, type PortableElement } from "./PortableElement.ts"

/** Each row has a cell for each column, and cells that reach over others have those covered. */
export function findTableFault(table: PortableElement): string | undefined {
  const columnCount = childOf(table, "a:tblGrid")?.children.length ?? 0
  const lines = table.children.filter(({ name }) => name === "a:tr")
  for (const cell of lines.flatMap(({ children }) => children)) ensureText(cell)
  const rows = lines.map(({ children }) => children.map(readCell))
  if (rows.length === 0 || columnCount === 0) return "a table needs rows and columns"
  if (rows.some((cells) => cells.length !== columnCount)) {
    return "each row of a table needs a cell for each column"
  }
  const covered = new Set<string>()
  for (const [row, cells] of rows.entries()) {
    for (const [column, { columns, rows: height, isCovered }] of cells.entries()) {
      // After a cell at "0 0" with gridSpan 2 the set holds "0 1", so the next cell must be marked
      // as merged. A cell that is marked while nothing reaches over it is a fault as well.
      if (covered.has(`${row} ${column}`) !== isCovered) return OVERLAP
      if (isCovered) continue
      if (row + height > rows.length || column + columns > columnCount) {
        return "a cell reaches out of its table"
      }
      for (let y = row; y < row + height; y += 1) {
        for (let x = column; x < column + columns; x += 1) {
          if (y === row && x === column) continue
          // A cell at "0 1" with rowSpan 2 takes "1 1"; one at "1 0" with gridSpan 2 would take it
          // again.
          if (covered.has(`${y} ${x}`)) return OVERLAP
          covered.add(`${y} ${x}`)
        }
      }
    }
  }
  return undefined
}

const OVERLAP = "a table's merged cells don't fit together"

/** The standard lets cells do without, PowerPoint doesn't. */
function ensureText(cell: PortableElement): void {
  if (!childOf(cell, "a:txBody")) cell.children = [parsePortable(NO_TEXT), ...cell.children]
}

const NO_TEXT = `<a:txBody xmlns:a="http://schemas.openxmlformats.org/drawingml/2006/main"><a:bodyPr/><a:lstStyle/><a:p/></a:txBody>`

interface Cell {
  readonly columns: number
  readonly rows: number
  readonly isCovered: boolean
}

function readCell({ attributes }: PortableElement): Cell {
  const isTrue = (name: string) => /^(?:1|true)$/.test(attributes.get(name) ?? "")
  return {
    columns: Number(attributes.get("gridSpan") ?? 1),
    rows: Number(attributes.get("rowSpan") ?? 1),
    isCovered: isTrue("hMerge") || isTrue("vMerge")
  }
}
