import { decodeReferences } from "../../office-files/index.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"

/** The files of a workbook, by their paths. */
export type PackageParts = Readonly<Record<string, Uint8Array>>

/** Where something lies, on a named sheet. */
export interface FeatureAnchor extends SpreadsheetRange {
  readonly sheetName: string
}

const decoder = new TextDecoder()

export const readText = (parts: PackageParts, path: string): string => {
  const part = parts[path]
  return part ? decoder.decode(part) : ""
}

/** The attributes of each element of that name, whatever its prefix. */
export const startTags = (xml: string, name: string): readonly string[] =>
  Array.from(
    xml.matchAll(new RegExp(`<(?:[\\w.-]+:)?${name}((?:\\s[^>]*?)?)/?>`, "g")),
    ([, attributes = ""]) => attributes
  )

export const readAttribute = (tag: string, name: string): string | undefined => {
  const [, double, single] =
    new RegExp(`(?:^|\\s)${name}\\s*=\\s*(?:"([^"]*)"|'([^']*)')`).exec(tag) ?? []
  return double ?? single
}

const REFERENCE = /^\$?([A-Z]{1,3})\$?(\d+)(?::\$?([A-Z]{1,3})\$?(\d+))?$/

/** Of a list such as "$A$1:$B$2 D4". What is no reference is passed over. */
export const anchorsOf = (
  sheetName: string,
  references: string | undefined
): readonly FeatureAnchor[] =>
  (references ?? "").split(/\s+/).flatMap((piece) => {
    const [, startLetters, startDigits, endLetters, endDigits] = REFERENCE.exec(piece) ?? []
    if (startLetters === undefined || startDigits === undefined) return []
    const startColumn = toColumn(startLetters)
    const startRow = Number(startDigits) - 1
    return [
      {
        sheetName,
        startRow,
        startColumn,
        endRow: endDigits === undefined ? startRow : Number(endDigits) - 1,
        endColumn: endLetters === undefined ? startColumn : toColumn(endLetters)
      }
    ]
  })

const toColumn = (letters: string): number =>
  Array.from(letters).reduce((sum, letter) => 26 * sum + letter.charCodeAt(0) - 64, 0) - 1

/** To which sheet a part belongs: its own one, and all that it leads to. */
export function sheetNamesByPart(parts: PackageParts): ReadonlyMap<string, string> {
  const workbookPath = "xl/workbook.xml"
  const targets = relationshipTargets(parts, workbookPath)
  const names = new Map<string, string>()
  for (const tag of startTags(readText(parts, workbookPath), "sheet")) {
    const name = readAttribute(tag, "name")
    const path = targets.get(readAttribute(tag, "r:id") ?? "")
    if (name === undefined || path === undefined) continue
    const sheetName = unescapeXml(name)
    names.set(path, sheetName)
    for (const linked of relationshipTargets(parts, path).values()) names.set(linked, sheetName)
  }
  return names
}

/** By their ids, the parts that a part leads to. */
export function relationshipTargets(
  parts: PackageParts,
  partPath: string
): ReadonlyMap<string, string> {
  const end = partPath.lastIndexOf("/") + 1
  const directory = partPath.slice(0, end)
  const links = readText(parts, `${directory}_rels/${partPath.slice(end)}.rels`)
  return new Map(
    startTags(links, "Relationship").flatMap((tag) => {
      const [id, target] = [readAttribute(tag, "Id"), readAttribute(tag, "Target")]
      const isExternal = readAttribute(tag, "TargetMode") === "External"
      if (id === undefined || target === undefined || isExternal) return []
      return [[id, resolvePartPath(directory, unescapeXml(target))] as const]
    })
  )
}

/** A target counts from the part's own directory, or with a slash from the package. */
export function resolvePartPath(directory: string, target: string): string {
  const path = target.startsWith("/") ? [] : directory.split("/").filter(Boolean)
  for (const segment of target.split("/")) {
    if (segment === "..") path.pop()
    else if (segment !== "." && segment !== "") path.push(segment)
  }
  return path.join("/")
}

export const unescapeXml = decodeReferences
