import { xmlDecode } from "@cj-tech-master/excelts"

/** The parts of a workbook's package, by their names in it. */
export type PackageParts = Readonly<Record<string, Uint8Array>>

export interface SheetPart {
  readonly sheetId: number
  readonly name: string
  readonly partName: string
}

/** As Excel has it. */
const MAX_ROW_NUMBER = 1_048_576

/** The worksheets of a workbook, in their order. One that leads nowhere is left out. */
export function readSheetParts(parts: PackageParts): readonly SheetPart[] {
  const relationships = new Map(readRelationships(parts).map((target) => [target.id, target]))
  return readTags(decodePart(parts["xl/workbook.xml"]), "sheet").flatMap((tag) => {
    const sheetId = Number.parseInt(readAttribute(tag, "sheetId") ?? "", 10)
    const target = relationships.get(readAttribute(tag, "r:id") ?? "")
    // Charts can have sheets of their own, without cells.
    const isSheet = target && (target.type === "" || target.type.endsWith("/worksheet"))
    if (Number.isNaN(sheetId) || !isSheet) return []
    return [{ sheetId, name: readAttribute(tag, "name") ?? "", partName: target.partName }]
  })
}

/** The part that holds something for all sheets. */
export function findSharedPart(
  parts: PackageParts,
  type: "sharedStrings" | "styles"
): string | undefined {
  return readRelationships(parts).find((target) => target.type.endsWith(`/${type}`))?.partName
}

/** Workbooks from old Macs count their days from another one. */
export function hasDatesFrom1904(parts: PackageParts): boolean {
  const [properties = ""] = readTags(decodePart(parts["xl/workbook.xml"]), "workbookPr")
  return /^(?:1|true)$/.test(readAttribute(properties, "date1904") ?? "")
}

/** Throws for a number that no row can have: the workbook reader makes room for all rows before it. */
export function readRowNumbers(sheetData: string): readonly number[] {
  const numbers: number[] = []
  let number = 0
  for (const tag of readTags(sheetData, "row")) {
    const written = readAttribute(tag, "r")
    number = written === null ? number + 1 : Number(/^\d+/.exec(written)?.[0])
    if (!(number >= 1 && number <= MAX_ROW_NUMBER)) {
      throw new Error(`The worksheet has a row numbered ${written ?? number}.`)
    }
    numbers.push(number)
  }
  return numbers
}

export function decodePart(part: Uint8Array | undefined): string {
  return new TextDecoder().decode(part)
}

interface Relationship {
  readonly id: string
  readonly type: string
  readonly partName: string
}

function readRelationships(parts: PackageParts): readonly Relationship[] {
  const xml = decodePart(parts["xl/_rels/workbook.xml.rels"])
  return readTags(xml, "Relationship").flatMap((tag) => {
    const target = readAttribute(tag, "Target")
    if (target === null) return []
    return [
      {
        id: readAttribute(tag, "Id") ?? "",
        type: readAttribute(tag, "Type") ?? "",
        partName: `xl/${target.replace(/^(?:\s|\/xl\/)+/, "")}`
      }
    ]
  })
}

/** Start tags, with or without a prefix. No "<" can stand within one, so one without an end is soon left. */
function readTags(xml: string, name: string): readonly string[] {
  return xml.match(new RegExp(`<(?:[\\w.-]+:)?${name}(?=[\\s/>])[^<>]*>`, "g")) ?? []
}

function readAttribute(tag: string, name: string): string | null {
  const value = new RegExp(`\\s${name}\\s*=\\s*(?:"([^"]*)"|'([^']*)')`).exec(tag)
  return value === null ? null : xmlDecode(value[1] ?? value[2] ?? "")
}
