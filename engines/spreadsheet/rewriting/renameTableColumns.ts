/*
 * Keeps the column names in table parts equal to the head cells that a save writes. For each table
 * of the sheet it picks the edited head cells, works out all new names, checks them, and then
 * records them twice: as string contents in the returned intent and as replaced attributes in the
 * shared texts of the package. A name that is empty, taken or still used by a formula ends the
 * save with a refusal. It has to run before the sheet's XML is written, since that uses the
 * returned intent.
 */
import {
  applyXmlReplacements,
  decodeReferences,
  escapeXmlAttributeValue,
  readAttribute,
  RELATIONSHIP_TYPES,
  type ScannedElement,
  scanElements,
  XlsxRefusalError
} from "../../office-files/index.ts"
import { formatCellReference, parseRangeReference } from "../base/cellReference.ts"
import type { FinalCellContent } from "../contents/FinalCellContent.ts"
import { namesTableColumn } from "../formulas/namesTableColumn.ts"
import type { XlsxBudgetedPart } from "../package/XlsxBudgetedPart.ts"
import type { XlsxWorkbook, XlsxWorksheet } from "../package/XlsxWorkbook.ts"
import { decodeText } from "../texts/decodeText.ts"
import type { PackageTexts } from "./PackageTexts.ts"
import type { CellIntent, WorksheetIntent } from "./WorksheetIntent.ts"

interface HeadEdits {
  readonly worksheet: XlsxWorksheet
  readonly intent: WorksheetIntent
  /** Which the same save writes, in all sheets. */
  readonly newFormulas: readonly string[]
}

/**
 * A table names its columns as the texts of its head do, so both change together. Gives the edits with such texts. A
 * column that formulas name keeps its name: they would lose it.
 */
export async function renameTableColumns(
  workbook: XlsxWorkbook,
  { worksheet: { name: sheetName, part }, intent, newFormulas }: HeadEdits,
  texts: PackageTexts
): Promise<WorksheetIntent> {
  // A copy, and `headRow` below is one too, so the caller's intent stays as it was.
  const cells = new Map(intent.cells)
  if (cells.size === 0) return intent
  for (const table of await workbook.package.linkedParts(part.name, RELATIONSHIP_TYPES.table)) {
    const xml = await table.text()
    const root = scanElements(xml).find(({ local }) => local === "table")
    const range = root && parseRangeReference(readAttribute(xml, root, "ref")?.value ?? "")
    // A table without a readable range or with zero header rows has no head to follow.
    if (!range || readAttribute(xml, root, "headerRowCount")?.value === "0") continue
    const { startRow: row, startColumn, endColumn } = range
    // Undefined content means that just the format changes. Null, a cleared cell, passes the
    // filter and is refused below as an empty name.
    const heads = Array.from(cells.get(row) ?? []).filter(
      ([column, { content }]) =>
        content !== undefined && column >= startColumn && column <= endColumn
    )
    if (heads.length === 0) continue
    const columns = findColumns(root)
    const names = columns.flatMap((column) => readAttribute(xml, column, "name") ?? [])
    // One name per column of the range: `A1:B2` needs two. Otherwise `column - startColumn` would
    // point at the wrong name.
    if (names.length !== endColumn - startColumn + 1) {
      const message = `Table part ${table.name} doesn't name its columns.`
      throw new XlsxRefusalError("malformed_source", message)
    }
    const before = names.map(({ value }) => decodeText(value))
    const renamed = [...before]
    // All new names are set before any is checked, so two columns may swap names as far as
    // uniqueness goes.
    for (const [column, { content }] of heads) renamed[column - startColumn] = toHead(content)
    const headRow = new Map<number, CellIntent>(cells.get(row))
    for (const [column, cell] of heads) {
      const place = column - startColumn
      const name = renamed[place]!
      // The name itself is counted too, so 1 means that no other column has it. "unit" beside
      // "Unit" counts 2.
      const isOwn = renamed.filter((other) => isSameName(other, name)).length === 1
      // Formulas may have followed already.
      const isNamed =
        name !== before[place] &&
        (newFormulas.some((formula) => namesTableColumn(formula, before[place]!)) ||
          (await isNamedInFormulas(workbook, before[place]!)))
      // Writing the old name again passes even where formulas use it, because `isNamed` needs a
      // changed name.
      if (name === "" || !isOwn || isNamed) {
        const cellName = `${sheetName}!${formatCellReference(column, row)}`
        const message = `Cannot change ${cellName}: it names a column of a table.`
        throw new XlsxRefusalError("table_head", message)
      }
      // Rich text keeps its runs. Anything else becomes a string, so a typed number 2026 is stored
      // as the text "2026".
      const isFormatted = cell.content?.kind === "richText"
      if (!isFormatted) headRow.set(column, { ...cell, content: { kind: "string", value: name } })
    }
    cells.set(row, headRow)
    const changes = heads.map(([column]) => {
      const { start, end } = names[column - startColumn]!
      return { start, end, xml: writeColumnName(renamed[column - startColumn]!) }
    })
    texts.changed.set(table.name, applyXmlReplacements(xml, changes))
  }
  return { ...intent, cells }
}

/**
 * Gives an empty list if the element is absent, which the count of names above then refuses.
 */
export const findColumns = ({ children }: ScannedElement): readonly ScannedElement[] =>
  children.find(({ local }) => local === "tableColumns")?.children ?? []

/** A head is a text, whatever was typed. */
function toHead(content: FinalCellContent | null | undefined): string {
  if (!content) return ""
  if (content.kind === "richText") return content.runs.map(({ text }) => text).join("")
  // A formula names the column by its result, so a result of true gives "TRUE".
  if (content.kind === "formula") return toHead(content.result)
  return typeof content.value === "boolean"
    ? String(content.value).toUpperCase()
    : String(content.value)
}

const isSameName = (one: string, other: string): boolean =>
  one.toLowerCase() === other.toLowerCase()

/**
 * Literal escapes are guarded first: `_x000a_` in a name becomes `_x005F_x000a_`. In the other
 * order, the escapes just made for line breaks would be guarded as well and read back as text.
 */
export const writeColumnName = (name: string): string =>
  escapeXmlAttributeValue(
    name.replaceAll(/_(?=x[\dA-F]{4}_)/gi, "_x005F_").replaceAll("\n", "_x000a_")
  )

/**
 * Looks through the workbook part, then each sheet and its tables, and stops at the first hit. The
 * whole text of a part is searched, not just its formula elements.
 */
async function isNamedInFormulas(
  { package: source, part, worksheets }: XlsxWorkbook,
  column: string
): Promise<boolean> {
  // Some programs write whatever isn't plain English as numbers, and not the same in names and formulas.
  const isIn = async (candidate: XlsxBudgetedPart): Promise<boolean> =>
    namesTableColumn(decodeText(decodeReferences(await candidate.text())), column)
  if (await isIn(part)) return true
  for (const sheet of worksheets) {
    if (await isIn(sheet.part)) return true
    for (const table of await source.linkedParts(sheet.part.name, RELATIONSHIP_TYPES.table)) {
      if (await isIn(table)) return true
    }
  }
  return false
}
