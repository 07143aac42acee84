import {
  applyXmlReplacements,
  decodeReferences,
  escapeText,
  readAttribute,
  RELATIONSHIP_TYPES,
  scanElements
} from "../../office-files/index.ts"
import { renameColumns, type RenamedTable } from "../formulas/renameColumns.ts"
import type { XlsxWorkbook } from "../package/XlsxWorkbook.ts"
import type { TableColumns } from "../patching/PatchSource.ts"
import { decodeText } from "../texts/decodeText.ts"
import { findColumns, writeColumnName } from "./renameTableColumns.ts"

/**
 * Where somebody has given a table's column another name, the file's formulas follow those of the grid. Gives the parts
 * that change, by their paths: none where no formula names such a column.
 */
export async function followRenamedColumns(
  { package: source, part, worksheets }: XlsxWorkbook,
  tables: readonly TableColumns[]
): Promise<ReadonlyMap<string, string>> {
  const changed = new Map<string, string>()
  if (tables.length === 0) return changed
  const sheets = await Promise.all(
    worksheets.map(async (sheet) => ({
      path: sheet.part.name,
      tables: await source.linkedParts(sheet.part.name, RELATIONSHIP_TYPES.table)
    }))
  )
  const tablePaths = sheets.flatMap((sheet) => sheet.tables.map(({ name }) => name))
  const paths = [part.name, ...sheets.map(({ path }) => path), ...tablePaths]
  const read = async (path: string): Promise<string> =>
    changed.get(path) ?? source.part(path)!.text()
  for (const { path: sheetPath, tables: own } of sheets) {
    for (const { name: tablePath } of own) {
      const table = findRenamed(await read(tablePath), tables)
      if (!table) continue
      // A cell belongs to the only table of its sheet when it names columns alone.
      const ownPaths = own.length === 1 ? [tablePath, sheetPath] : [tablePath]
      const followed = new Map<string, string>()
      for (const path of paths) {
        const before = await read(path)
        const after = renameInFormulas(before, table, ownPaths.includes(path))
        if (after !== before) followed.set(path, after)
      }
      if (followed.size === 0) continue
      for (const [path, text] of followed) changed.set(path, text)
      changed.set(tablePath, renameHeads(await read(tablePath), table))
    }
  }
  return changed
}

/** Of a table's part. Nothing when its columns have the names that the grid knows. */
function findRenamed(xml: string, tables: readonly TableColumns[]): RenamedTable | undefined {
  const root = scanElements(xml).find(({ local }) => local === "table")
  const name = root && readAttribute(xml, root, "displayName")?.value
  const now = tables.find(({ tableName }) => tableName.toUpperCase() === name?.toUpperCase())
  const before = listHeads(xml)
  if (!name || now?.columns.length !== before.length) return undefined
  const columns = new Map(
    before.flatMap(({ value }, place) => {
      const [text, renamed] = [decodeText(value), now.columns[place]!]
      return renamed === text ? [] : [[text, renamed] as const]
    })
  )
  return columns.size > 0 ? { name, columns } : undefined
}

const listHeads = (xml: string) =>
  scanElements(xml)
    .flatMap(findColumns)
    .flatMap((column) => readAttribute(xml, column, "name") ?? [])

const renameHeads = (xml: string, { columns }: RenamedTable): string =>
  applyXmlReplacements(
    xml,
    listHeads(xml).flatMap(({ start, end, value }) => {
      const name = columns.get(decodeText(value))
      return name === undefined ? [] : [{ start, end, xml: writeColumnName(name) }]
    })
  )

/** Elements that hold a formula: those of cells, rules, names and tables. */
const FORMULAS =
  /(<((?:[\w.-]+:)?(?:f|formula\d?|definedName|calculatedColumnFormula|totalsRowFormula))(?:\s[^>]*)?(?<!\/)>)([^<]*\[[^<]*)(?=<\/\2>)/g

const renameInFormulas = (xml: string, table: RenamedTable, isOwn: boolean): string =>
  xml.replaceAll(FORMULAS, (element, tag: string, _name, text: string) => {
    const formula = decodeReferences(text)
    const renamed = renameColumns(formula, table, isOwn)
    return renamed === formula ? element : tag + escapeText(renamed)
  })
