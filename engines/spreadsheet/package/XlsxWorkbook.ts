import {
  isRelationshipOfType,
  RELATIONSHIP_TYPES,
  XlsxRefusalError
} from "../../office-files/index.ts"
import type { XmlScan } from "../xml/XmlScan.ts"
import { scanXlsxPart } from "./scanXlsxPart.ts"
import { assertSpreadsheetMlNamespace, RELATIONSHIP_NAMESPACES } from "./spreadsheetNamespaces.ts"
import type { XlsxBudgetedPart } from "./XlsxBudgetedPart.ts"
import type { XlsxPackage } from "./XlsxPackage.ts"

export type XlsxSheetState = "visible" | "hidden" | "veryHidden"

export interface XlsxWorksheet {
  readonly name: string
  /** Among all sheets from 0, those that hold a chart alone too: names that belong to a sheet go by it. */
  readonly place: number
  readonly state: XlsxSheetState
  readonly part: XlsxBudgetedPart
}

export interface XlsxWorkbook {
  readonly package: XlsxPackage
  readonly part: XlsxBudgetedPart
  /** The SpreadsheetML namespace of its parts. */
  readonly namespaceUri: string
  /** Sheets with cells, in the order of their tabs. */
  readonly worksheets: readonly XlsxWorksheet[]
}

/** Finds the sheets. What else the part says is read by whoever needs it. */
export async function readXlsxWorkbook(source: XlsxPackage): Promise<XlsxWorkbook> {
  const [part] = await source.linkedParts("", RELATIONSHIP_TYPES.officeDocument)
  if (!part) throw malformed("XLSX package has no workbook part.")
  let namespaceUri = ""
  const sheets: ReturnType<typeof readSheet>[] = []
  const path: string[] = []
  await scanXlsxPart(part, {
    open(scan) {
      path[scan.depth - 1] = scan.localName
      path.length = scan.depth
      if (scan.depth === 1) {
        assertSpreadsheetMlNamespace(scan.namespaceUri, part.name)
        if (scan.localName !== "workbook") throw malformed(`${part.name} is no workbook part.`)
        ;({ namespaceUri } = scan)
      }
      if (scan.namespaceUri === namespaceUri && path.join("/") === "workbook/sheets/sheet") {
        sheets.push(readSheet(scan, part.name))
      }
    }
  })
  const links = new Map(
    (await source.relationshipsOf(part.name)).map((relationship) => [relationship.id, relationship])
  )
  const names = new Set<string>()
  const parts = new Set<XlsxBudgetedPart>()
  const worksheets: XlsxWorksheet[] = []
  for (const [place, { name, state, relationshipId }] of sheets.entries()) {
    const comparableName = name.toLowerCase()
    if (names.has(comparableName)) throw malformed(`XLSX workbook has two sheets named ${name}.`)
    names.add(comparableName)
    const link = links.get(relationshipId)
    const target = link && source.target(part.name, link)
    if (!target) throw malformed(`XLSX workbook has no part for its sheet ${name}.`)
    // Of edits in both, only one could be saved.
    if (parts.has(target)) throw malformed(`XLSX workbook has two sheets in ${target.name}.`)
    parts.add(target)
    if (isRelationshipOfType(link, RELATIONSHIP_TYPES.worksheet)) {
      worksheets.push({ name, place, state, part: target })
    }
  }
  // The grid would show an empty sheet of its own, and no file could take what people write there.
  if (worksheets.length === 0) throw malformed("XLSX workbook has no worksheet.")
  return { package: source, part, namespaceUri, worksheets }
}

function readSheet(scan: XmlScan, partName: string) {
  const name = scan.attribute("name")
  const state = scan.attribute("state") ?? "visible"
  const relationshipId = scan
    .attributes()
    .find(
      ({ localName, namespaceUri }) =>
        localName === "id" && RELATIONSHIP_NAMESPACES.has(namespaceUri)
    )?.value
  if (!name || relationshipId === undefined) {
    throw malformed(`A sheet in ${partName} has no name or no part.`)
  }
  return {
    name,
    relationshipId,
    state: state === "hidden" || state === "veryHidden" ? state : "visible"
  } as const
}

const malformed = (message: string): XlsxRefusalError =>
  new XlsxRefusalError("malformed_source", message)
