/*
 * Swaps the data cells of the worksheet behind a chart, inside the packed bytes of its workbook.
 * The sheet is found by name through the workbook's relationships, then its rows are rebuilt from
 * the series and the changed parts are spliced back into the archive. One layout function runs
 * twice: with blanks for the data shown so far, to learn which cells are the chart's own, and with
 * the new data, to get the cells to write. Whatever the rebuilt rows would lose or break raises an
 * error, and then no workbook is returned.
 */
import {
  CONTENT_TYPES_PART,
  decodeXml,
  editPart,
  EditableElement,
  type EntryMap,
  parseXmlForEditing,
  readArchive,
  readRelationships,
  relationshipsOf,
  resolveInternalRelationshipTarget,
  setChildText,
  siblingName,
  spliceArchive
} from "../../../office-files/index.ts"
import {
  type Cell,
  cellName,
  type ChartData,
  type ChartSeries,
  type ChartValue,
  type DataName,
  placeSeries,
  pointCountOf
} from "./ChartData.ts"
import { relationshipIdOf } from "./relationshipIdOf.ts"
import type { ShownData } from "./writeChartSeries.ts"

const WORKBOOK = "xl/workbook.xml"
const WORKBOOK_LINKS = "xl/_rels/workbook.xml.rels"
/** Lists all formulas. Programs make a new one, and call a file damaged whose list names others. */
const FORMULA_ORDER = "xl/calcChain.xml"

/** The workbook of a chart with other data in its sheet. All else in it stays as it is packed. */
export function writeChartSheet(
  workbook: Uint8Array,
  data: ChartData,
  shown: ShownData
): Uint8Array {
  const files = readArchive(workbook)
  const path = worksheetPath(files, shown.sheetName)
  const changed = new Map<string, Uint8Array>()
  // Starts from the bytes in the archive, not from an earlier change, so a second edit of the same
  // part would discard the first. Each part is edited once here.
  const edit = (part: string, change: (root: EditableElement) => void): void => {
    changed.set(part, editPart(files.get(part)!, change))
  }
  let hadFormulas = false
  edit(path, (root) => {
    hadFormulas = writeCells(root, data, shown)
  })
  const removed = new Set<string>()
  // The part goes together with its relationship and its content type, since either one left
  // behind would name a part that is no longer there. The sheet has to be edited first, because
  // only that tells whether it had formulas.
  if (hadFormulas && files.has(FORMULA_ORDER)) {
    removed.add(FORMULA_ORDER)
    edit(WORKBOOK_LINKS, (root) =>
      root.elements.find((link) => link.get("Type")?.endsWith("/calcChain"))?.remove()
    )
    edit(CONTENT_TYPES_PART, (root) =>
      root.elements.find((type) => type.get("PartName") === `/${FORMULA_ORDER}`)?.remove()
    )
  }
  return spliceArchive(workbook, { changed, removed })
}

/**
 * Goes from the sheet's name to its relationship id and from there to the part, as the file name
 * of a worksheet need not follow the name on its tab.
 */
function worksheetPath(files: EntryMap, name: string): string {
  const bytes = files.get(WORKBOOK)
  const sheets = bytes && parseXmlForEditing(decodeXml(bytes)).root.child("sheets")
  const sheet = sheets?.elements.find((one) => one.get("name") === name)
  const id = sheet && relationshipIdOf(sheet)
  const link = relationshipsOf(readRelationships(files), WORKBOOK).find((one) => one.id === id)
  const path = link && resolveInternalRelationshipTarget(WORKBOOK, link)
  // Steps that found nothing pass undefined down to here, and a link to an absent part is refused
  // too. The caller reads the part without another check and relies on this.
  if (path === undefined || !files.has(path)) {
    throw new Error(`embedded workbook has no worksheet ${name}`)
  }
  return path
}

/** What would no longer fit the cells, or be lost with them. */
const UNSUPPORTED = [
  "autoFilter",
  "conditionalFormatting",
  "dataValidations",
  "drawing",
  "hyperlinks",
  "legacyDrawing",
  "mergeCells",
  "oleObjects",
  "tableParts"
]

const unsupported = (what: string): Error =>
  new Error(`worksheet ${what} data layout is not supported`)

/** Whatever somebody wrote there stays. */
const CORNER = "A1"

/** Gives whether formulas stood there. */
function writeCells(worksheet: EditableElement, data: ChartData, shown: ShownData): boolean {
  const sheetData = worksheet.child("sheetData")
  if (worksheet.local !== "worksheet" || !sheetData) {
    throw new Error("embedded workbook has no worksheet root")
  }
  const found = UNSUPPORTED.find((name) => worksheet.child(name))
  if (found !== undefined) throw unsupported(found)
  const known = readCells(sheetData)
  // The cells that the chart filled until now, titles included. Only their names count, so blanks
  // of the right length are enough.
  const former = layOut({ layout: data.layout, series: shown.pointCounts.map(blankSeries) })
  for (const [name, cell] of known) {
    const isOwn = name === CORNER || former.has(name)
    // All rows are replaced later, so content outside the chart's own cells would vanish. Cells
    // that are empty may go; at most they carry a style.
    if (!isOwn && cell.elements.length > 0) throw unsupported(`cell ${name}`)
  }
  const cells = layOut(data)
  const places = [...cells.values()]
  // Column and row are taken separately, as the longest series need not be the rightmost. Cells
  // down to row 5 and across to the third column give A1:C5.
  const last = {
    column: Math.max(...places.map(({ column }) => column)),
    row: Math.max(...places.map(({ row }) => row))
  }
  worksheet.child("dimension")?.set("ref", `${CORNER}:${cellName(last)}`)
  writeRows(sheetData, known, places)
  // The map still holds the cells as they were read, though their rows have just been replaced.
  return [...known.values()].some((cell) => cell.child("f"))
}

function readCells(sheetData: EditableElement): ReadonlyMap<string, EditableElement> {
  const cells = sheetData.elements.flatMap((row) => row.elements)
  for (const { local, elements } of cells) {
    if (local !== "c") throw new Error("embedded worksheet row child XML is not supported")
    // A cell with a formula passes whatever else it holds. Without one, only a plain value or an
    // inline string is accepted.
    const names = elements.map((child) => child.local)
    if (!names.includes("f") && names.some((name) => name !== "is" && name !== "v")) {
      throw new Error("embedded worksheet cell child XML is not supported")
    }
  }
  return new Map(cells.map((cell) => [cell.get("r") ?? "", cell]))
}

interface FilledCell extends Cell {
  readonly value: ChartValue
}

/** By their names. */
function layOut({ layout, series }: ChartData): ReadonlyMap<string, FilledCell> {
  // Keyed by cell name, so where two series are placed on the same cell, the later one's value
  // stands. A column that starts in row 2 with 5, null, 7 fills rows 2 to 4, and row 3 gets a cell
  // without a value.
  const cells = new Map<string, FilledCell>()
  const fill = (cell: FilledCell): void => void cells.set(cellName(cell), cell)
  placeSeries(layout, series.map(pointCountOf)).forEach(({ name, data }, index) => {
    const { name: title, data: columns } = series[index]!
    fill({ ...name, value: title })
    for (const [column, start] of Object.entries(data)) {
      const values = columns[column as DataName] ?? []
      values.forEach((value, place) => fill({ ...start, row: start.row + place, value }))
    }
  })
  return cells
}

function blankSeries(count: number): ChartSeries {
  const blank = Array.from({ length: count }, () => null)
  return { name: "", data: { cat: blank, val: blank, xVal: blank, yVal: blank, bubbleSize: blank } }
}

/** Rows and cells keep how they look, and a new cell looks like the one above it. */
function writeRows(
  sheetData: EditableElement,
  known: ReadonlyMap<string, EditableElement>,
  cells: readonly FilledCell[]
): void {
  const formerRows = new Map(sheetData.elements.map((row) => [Number(row.get("r")), row]))
  const rows = new Map<number, EditableElement>()
  const styles = new Map<number, string | undefined>()
  const corner = known.get(CORNER)
  // Row by row and from left to right, as a sheet has to list them. The styles below depend on it
  // too, since they are handed down from upper rows to lower ones.
  for (const cell of cells.toSorted(
    (one, other) => one.row - other.row || one.column - other.column
  )) {
    const { column, row } = cell
    let element = rows.get(row)
    if (!element) {
      element = EditableElement.create(siblingName(sheetData, "row"), { r: `${row}` })
      const former = formerRows.get(row)
      for (const name of former?.attributeNames ?? []) {
        // How far its cells reach is only a hint.
        if (name !== "spans") element.set(name, former!.get(name))
      }
      // Inserted as soon as the row is made, so that it stands before the cells to its right.
      if (row === 1 && corner) element.insert(corner.clone())
      rows.set(row, element)
    }
    const name = cellName(cell)
    // A known cell sets the style of its column even if it has none. If B2 has style 3, B3 has
    // style 5 and B4 is new, B4 gets 5; had B3 no style, B4 would get none.
    if (known.has(name)) styles.set(column, known.get(name)!.get("s"))
    const written = EditableElement.create(siblingName(sheetData, "c"), { r: name })
    written.set("s", styles.get(column))
    element.insert(written)
    writeValue(written, cell.value)
  }
  sheetData.replaceChildren([...rows.values()])
}

function writeValue(cell: EditableElement, value: ChartValue): void {
  // A number needs no type, and null leaves the cell empty but styled. Strings are written into
  // the cell itself, so the workbook's table of shared strings stays untouched.
  if (typeof value === "number") setChildText(cell, "v", `${value}`)
  if (typeof value !== "string") return
  cell.set("t", "inlineStr")
  const words = EditableElement.create(siblingName(cell, "is"))
  cell.insert(words)
  setChildText(words, "t", value)
}
