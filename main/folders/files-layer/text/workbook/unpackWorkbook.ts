import type { Worksheet } from "@cj-tech-master/excelts"
import { strToU8, unzipSync, zipSync } from "fflate"
import { loadExcelWorkbook } from "./loadExcelWorkbook.ts"
import {
  findSharedPart,
  hasDatesFrom1904,
  type PackageParts,
  readSheetParts,
  type SheetPart
} from "./sheetParts.ts"

export interface WorkbookFrame {
  readonly sheets: readonly SheetPart[]
  readonly sharedStrings: string | undefined
  readonly styles: string | undefined
  readonly hasDatesFrom1904: boolean
}

const MAX_FRAME_BYTES = 8_000_000
const RELATIONSHIPS = "http://schemas.openxmlformats.org/officeDocument/2006/relationships"
const SPREADSHEET = "http://schemas.openxmlformats.org/spreadsheetml/2006/main"

/** What the workbook consists of. Throws for a file that is none. */
export function readWorkbookFrame(bytes: Uint8Array): WorkbookFrame {
  const names = ["xl/workbook.xml", "xl/_rels/workbook.xml.rels"]
  const parts = unpackParts(bytes, names, MAX_FRAME_BYTES) ?? {}
  const sheets = readSheetParts(parts)
  if (sheets.length === 0) throw new Error("The package has no worksheets")
  return {
    sheets,
    sharedStrings: findSharedPart(parts, "sharedStrings"),
    styles: findSharedPart(parts, "styles"),
    hasDatesFrom1904: hasDatesFrom1904(parts)
  }
}

/** Null when they take more than that. Nothing is unpacked beyond what the archive says of a part. */
export function unpackParts(
  bytes: Uint8Array,
  names: readonly (string | undefined)[],
  maxBytes: number
): PackageParts | null {
  const wanted = new Set(names)
  let length = 0
  const parts = unzipSync(bytes, {
    filter({ name, originalSize }) {
      if (!wanted.has(name)) return false
      length += originalSize
      return length <= maxBytes
    }
  })
  return length > maxBytes ? null : parts
}

/**
 * Gives the workbook reader a package with cells and nothing else. In the original, a defined name alone
 * can keep it busy for ever; and it knows sheets only by the names that Excel gives their parts.
 */
export async function loadSheets(
  frame: WorkbookFrame,
  shared: PackageParts,
  sheets: readonly Uint8Array[]
): Promise<readonly Worksheet[]> {
  const files: Record<string, Uint8Array> = {}
  const relationships: string[] = []
  const add = (type: string, target: string, part: Uint8Array | undefined): void => {
    if (part === undefined) return
    files[`xl/${target}`] = part
    relationships.push(
      `<Relationship Id="r${relationships.length + 1}" Type="${RELATIONSHIPS}/${type}" Target="${target}"/>`
    )
  }
  for (const [index, part] of sheets.entries()) {
    add("worksheet", `worksheets/sheet${index + 1}.xml`, part)
  }
  add("sharedStrings", "sharedStrings.xml", shared[frame.sharedStrings ?? ""])
  add("styles", "styles.xml", shared[frame.styles ?? ""])
  const sheetTags = sheets.map(
    (_, index) => `<sheet name="${index + 1}" sheetId="${index + 1}" r:id="r${index + 1}"/>`
  )
  files["xl/_rels/workbook.xml.rels"] = strToU8(
    `<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships">${relationships.join("")}</Relationships>`
  )
  files["xl/workbook.xml"] = strToU8(
    `<workbook xmlns="${SPREADSHEET}" xmlns:r="${RELATIONSHIPS}"><workbookPr date1904="${frame.hasDatesFrom1904 ? 1 : 0}"/><sheets>${sheetTags.join("")}</sheets></workbook>`
  )
  const workbook = await loadExcelWorkbook(zipSync(files, { level: 0 }))
  return workbook.worksheets
}
