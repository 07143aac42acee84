import {
  applyXmlReplacements,
  readAttribute,
  RELATIONSHIP_TYPES,
  type ScannedElement,
  scanElements
} from "../../office-files/index.ts"
import { type CellPlace, formatCellReference, parseCellReference } from "../base/cellReference.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import type { XlsxPackage } from "../package/XlsxPackage.ts"
import type { PackageTexts } from "./PackageTexts.ts"

/** Notes stand in parts of their own, with the boxes in which programs show them. `cells` are those of a sheet now. */
export async function moveNotes(
  source: XlsxPackage,
  sheetPath: string,
  cells: readonly (readonly SpreadsheetRange[])[],
  texts: PackageTexts
): Promise<void> {
  if (cells.length === 0) return
  const linked = async (type: string): Promise<readonly string[]> =>
    (await source.linkedParts(sheetPath, type)).map(({ name }) => name)
  /** By the cells that the file names. */
  const moved = new Map<string, CellPlace>()
  const notes = await linked(RELATIONSHIP_TYPES.comments)
  let place = 0
  for (const path of notes) {
    for (const { value } of listCells(await texts.read(path))) {
      const [cell] = cells[place++] ?? []
      if (!cell) continue
      const now = formatCellReference(cell.startColumn, cell.startRow)
      if (now !== value) moved.set(value, { row: cell.startRow, column: cell.startColumn })
    }
  }
  if (moved.size === 0) return
  for (const path of [...notes, ...(await linked(RELATIONSHIP_TYPES.threadedComments))]) {
    const xml = await texts.read(path)
    const replacements = listCells(xml).flatMap(({ value, start, end }) => {
      const now = moved.get(value)
      return now ? [{ start, end, xml: formatCellReference(now.column, now.row) }] : []
    })
    texts.changed.set(path, applyXmlReplacements(xml, replacements))
  }
  for (const path of await linked(RELATIONSHIP_TYPES.vmlDrawing)) {
    texts.changed.set(path, moveBoxes(await texts.read(path), moved))
  }
}

/** Of the notes in a part, or of the answers to them. */
const listCells = (xml: string) =>
  findNotes(scanElements(xml)).flatMap((note) => {
    const cell = readAttribute(xml, note, "ref")
    return cell && parseCellReference(cell.value) ? [cell] : []
  })

const findNotes = (elements: readonly ScannedElement[]): readonly ScannedElement[] =>
  elements.flatMap((element) =>
    /^(?:comment|threadedComment)$/.test(element.local) ? element : findNotes(element.children)
  )

const BOX = /<((?:[\w.-]+:)?ClientData)\s[^>]*ObjectType=["']Note["'].*?<\/\1>/gs

/** Their part need not be whole XML. */
const moveBoxes = (xml: string, moved: ReadonlyMap<string, CellPlace>): string =>
  xml.replaceAll(BOX, (box) => {
    const read = (name: string): number => Number(new RegExp(`${name}>\\s*(\\d+)`).exec(box)?.[1])
    const [row, column] = [read("Row"), read("Column")]
    const now = moved.get(formatCellReference(column, row))
    if (!now) return box
    const [, anchor = ""] = /Anchor>([^<]*)/.exec(box) ?? []
    // Column and row of the first corner, each with its pixels, and then of the last one.
    const steps = [now.column - column, 0, now.row - row, 0]
    const corners = anchor.split(",").map((part, at) => Math.max(0, Number(part) + steps[at % 4]!))
    const placed = write(write(box, "Row", now.row), "Column", now.column)
    return anchor ? write(placed, "Anchor", corners.join(", ")) : placed
  })

const write = (box: string, element: string, value: number | string): string =>
  box.replace(new RegExp(`(?<=${element}>)[^<]*`), String(value))
