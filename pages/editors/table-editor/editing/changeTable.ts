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
  const join = row === 0 ? writing.joinHeader : writing.join
  return (text) => {
    const changed = cells.with(column, writing.writeCell(text, written.cells[column]))
    const line = join({ ...written, cells: changed })
    return file.slice(0, place.start) + line + restBehind(file, place, line)
  }
}

/** Rows below all others. Cells without a text are empty. */
export function addRows(
  writing: TableWriting,
  file: string,
  columnCount: number,
  rows: readonly (readonly string[])[]
): string {
  const last = [...writing.places(file)].at(-1)
  if (!last) return file
  const { cells, ...sides } = writing.split(file.slice(last.start, last.end))
  const above = fill(writing, cells, columnCount).slice(0, columnCount)
  const lineEnd = lineEndOf(file)
  const lines = rows.map((texts) =>
    writing.join({
      ...sides,
      cells: above.map((cell, column) => writing.writeCell(texts[column] ?? "", cell))
    })
  )
  const added = lines.map((line) => lineEnd + line).join("")
  return file.slice(0, last.end) + added + restBehind(file, last, lines.at(-1))
}

/** Texts that go into cells side by side. */
export interface CellBlock {
  /** Where each of its lines goes. Null is a new row below all others. */
  readonly rows: readonly (number | null)[]
  readonly column: number
  readonly texts: readonly (readonly string[])[]
}

/** Writes a block over the cells of a table, which grows with it. */
export function fillCells(
  writing: TableWriting,
  file: string,
  columnCount: number,
  { rows, column, texts }: CellBlock
): string {
  const width = texts.reduce((widest, { length }) => Math.max(widest, column + length), columnCount)
  const textsByRow = new Map(rows.map((row, line) => [row, texts[line]!]))
  const filled = changeCells(writing, file, (cells, row) => {
    if (row === null) {
      const missing = Math.max(0, width - cells.length)
      return [...cells, ...Array.from({ length: missing }, () => writing.rulerCell)]
    }
    const own = textsByRow.get(row) ?? []
    const needed = own.length > 0 ? column + own.length : 0
    // A column is one only with its name.
    const wide = fill(writing, cells, row === 0 ? width : needed)
    return wide.map((cell, index) => {
      const text = own[index - column]
      return text === undefined ? cell : writing.writeCell(text, cells[index])
    })
  })
  const added = texts.filter((_, line) => rows[line] === null)
  if (added.length === 0) return filled
  const indent = Array.from({ length: column }, () => "")
  return addRows(
    writing,
    filled,
    width,
    added.map((line) => indent.concat(line))
  )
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
  changeCells(writing, file, (cells, row) =>
    fill(writing, cells, index).toSpliced(
      index,
      0,
      row === null ? writing.rulerCell : writing.writeCell("")
    )
  )

export const removeColumn = (writing: TableWriting, file: string, index: number): string =>
  changeCells(writing, file, (cells) => cells.toSpliced(index, 1))

/** `change` gets no number for the line that parts the header from the rows. */
function changeCells(
  writing: TableWriting,
  file: string,
  change: (cells: readonly string[], row: number | null) => readonly string[]
): string {
  let end = 0
  let row = 0
  let line = ""
  let changed = ""
  for (const place of writing.places(file)) {
    const written = writing.split(file.slice(place.start, place.end))
    const cells = change(written.cells, place.isRuler ? null : row)
    line = (row === 0 ? writing.joinHeader : writing.join)({ ...written, cells })
    changed += file.slice(end, place.start) + line
    ;({ end } = place)
    if (!place.isRuler) row++
  }
  return changed + restBehind(file, { end }, line)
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
function restBehind(file: string, { end }: Pick<RowPlace, "end">, row: string | undefined): string {
  return file.slice(end) || (row === "" ? lineEndOf(file) : "")
}

const lineEndOf = (file: string): string => /\r\n|\r|\n/.exec(file)?.[0] ?? "\n"
