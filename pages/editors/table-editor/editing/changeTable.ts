import type { RowPlace, TableWriting } from "../table/TableWriting.ts"

// Each change gives the whole text back, and touches only the lines that it is about. Rows count from the
// header, which is 0.

export interface CellPlace {
  readonly row: number
  readonly column: number
}

/** Finds a cell once, for each text that it gets while somebody writes in it. */
export function openCell(
  writing: TableWriting,
  file: string,
  { row, column }: CellPlace
): (text: string) => string {
  const place = findRow(writing, file, row)
  if (!place) return () => file
  const written = writing.split(file.slice(place.start, place.end))
  const cells = fill(writing, written.cells, column + 1)
  return (text) => {
    const changed = cells.with(column, writing.writeCell(text, written.cells[column]))
    const line = writing.join({ ...written, cells: changed })
    return file.slice(0, place.start) + line + restBehind(file, place, line)
  }
}

/** An empty row below all others. */
export function addRow(writing: TableWriting, file: string, columnCount: number): string {
  const last = [...writing.places(file)].at(-1)
  if (!last) return file
  const { cells, ...sides } = writing.split(file.slice(last.start, last.end))
  const empty = fill(writing, cells, columnCount).slice(0, columnCount)
  const row = writing.join({ ...sides, cells: empty.map((cell) => writing.writeCell("", cell)) })
  return file.slice(0, last.end) + lineEndOf(file) + row + restBehind(file, last, row)
}

export function removeRows(writing: TableWriting, file: string, rows: ReadonlySet<number>): string {
  let row = -1
  let end = 0
  let kept = ""
  for (const { from, to, isRuler } of writing.places(file)) {
    if (!isRuler) row++
    if (isRuler || !rows.has(row)) continue
    kept += file.slice(end, from)
    end = to
  }
  const changed = kept + file.slice(end)
  // The last line had no end, and has none after this.
  return /[\r\n]$/.test(file) ? changed : changed.replace(/(?:\r\n|\r|\n)$/, "")
}

/** `index`: where the new column stands. */
export const insertColumn = (writing: TableWriting, file: string, index: number): string =>
  changeCells(writing, file, (cells, isRuler) =>
    fill(writing, cells, index).toSpliced(
      index,
      0,
      isRuler ? writing.rulerCell : writing.writeCell("")
    )
  )

export const removeColumn = (writing: TableWriting, file: string, index: number): string =>
  changeCells(writing, file, (cells) => cells.toSpliced(index, 1))

function changeCells(
  writing: TableWriting,
  file: string,
  change: (cells: readonly string[], isRuler: boolean) => readonly string[]
): string {
  let end = 0
  let changed = ""
  for (const place of writing.places(file)) {
    const written = writing.split(file.slice(place.start, place.end))
    const cells = change(written.cells, place.isRuler === true)
    changed += file.slice(end, place.start) + writing.join({ ...written, cells })
    ;({ end } = place)
  }
  return changed + file.slice(end)
}

function findRow(writing: TableWriting, file: string, row: number): RowPlace | null {
  let count = 0
  for (const place of writing.places(file)) {
    if (place.isRuler) continue
    if (count === row) return place
    count++
  }
  return null
}

/** Some rows are shorter than the header. */
function fill(writing: TableWriting, cells: readonly string[], count: number): string[] {
  const missing = Math.max(0, count - cells.length)
  return [...cells, ...Array.from({ length: missing }, () => writing.writeCell(""))]
}

/** What follows a row. An empty one is a row only where its line ends. */
function restBehind(file: string, { end }: RowPlace, row: string): string {
  return file.slice(end) || (row === "" ? lineEndOf(file) : "")
}

const lineEndOf = (file: string): string => /\r\n|\r|\n/.exec(file)?.[0] ?? "\n"
