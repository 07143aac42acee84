import { unzipSync } from "fflate"
import {
  anchorsOf,
  type FeatureAnchor,
  type PackageParts,
  readAttribute,
  readText,
  sheetNamesByPart,
  startTags
} from "./packageParts.ts"

/** What a save must not lose, whatever was changed. */
export const SPREADSHEET_FEATURE_KINDS = [
  "conditional_format",
  "data_validation",
  "hyperlink",
  "comment",
  "table",
  "chart",
  "picture",
  "pivot_table",
  "defined_name",
  "sheet",
  /** Whatever else a package holds: macros, slicers, threads of comments. */
  "other_part"
] as const
export type SpreadsheetFeatureKind = (typeof SPREADSHEET_FEATURE_KINDS)[number]

/** Of each kind, either where they lie or how many there are. */
export interface SpreadsheetFeatureCensus {
  readonly counts: ReadonlyMap<SpreadsheetFeatureKind, number>
  readonly anchors: ReadonlyMap<SpreadsheetFeatureKind, readonly FeatureAnchor[]>
}

/** Unpacked. */
const MAX_CENSUS_BYTES = 256 * 1024 * 1024

/** By the element that stands for one, and the attribute that tells where it lies. */
const anchored = [
  { kind: "conditional_format", element: "conditionalFormatting", attribute: "sqref" },
  { kind: "data_validation", element: "dataValidation", attribute: "sqref" },
  { kind: "hyperlink", element: "hyperlink", attribute: "ref" },
  { kind: "comment", element: "comment", attribute: "ref" },
  { kind: "table", element: "table", attribute: "ref" }
] as const

/** By the paths of their parts. */
const counted = [
  { kind: "chart", path: /^xl\/charts\/chart[^/]*\.xml$/ },
  { kind: "picture", path: /^xl\/media\// },
  { kind: "pivot_table", path: /^xl\/pivotTables\/[^/]+\.xml$/ }
] as const

/** What any workbook has. */
const PLAIN_PART =
  /^(\[Content_Types\]\.xml|_rels\/\.rels|docProps\/[^/]+|xl\/(_rels\/workbook\.xml\.rels|(workbook|styles|sharedStrings|calcChain|metadata)\.xml|theme\/[^/]+|worksheets\/.+|tables\/[^/]+|comments[^/]*|drawings\/.+|charts\/.+|media\/[^/]+|pivotTables\/.+))$/

/** Null for a file that can't be read. */
export function countSpreadsheetFeatures(workbook: Uint8Array): SpreadsheetFeatureCensus | null {
  let unpackedBytes = 0
  const paths: string[] = []
  let parts: PackageParts
  try {
    parts = unzipSync(workbook, {
      filter({ name, originalSize }) {
        paths.push(name)
        if (!/\.(xml|rels)$/.test(name)) return false
        unpackedBytes += originalSize
        return unpackedBytes <= MAX_CENSUS_BYTES
      }
    })
  } catch {
    return null
  }
  if (unpackedBytes > MAX_CENSUS_BYTES) return null

  const anchors = new Map<SpreadsheetFeatureKind, FeatureAnchor[]>()
  for (const [path, sheetName] of sheetNamesByPart(parts)) {
    const xml = withoutCells(readText(parts, path))
    for (const { kind, element, attribute } of anchored) {
      const found = startTags(xml, element).flatMap((tag) =>
        anchorsOf(sheetName, readAttribute(tag, attribute))
      )
      anchors.set(kind, [...(anchors.get(kind) ?? []), ...found])
    }
  }
  const workbookXml = readText(parts, "xl/workbook.xml")
  const counts = new Map<SpreadsheetFeatureKind, number>([
    ["defined_name", startTags(workbookXml, "definedName").length],
    ["sheet", startTags(workbookXml, "sheet").length],
    ["other_part", paths.filter((name) => !name.endsWith("/") && !PLAIN_PART.test(name)).length],
    ...counted.map(
      ({ kind, path }) => [kind, paths.filter((name) => path.test(name)).length] as const
    )
  ])
  return { counts, anchors }
}

/** They are most of a sheet, and all that is counted comes after them. The next save may be waiting. */
const withoutCells = (xml: string): string => xml.slice(Math.max(0, xml.lastIndexOf("sheetData>")))

/** Those that a workbook has at all. */
export const listPresentFeatures = ({
  counts,
  anchors
}: SpreadsheetFeatureCensus): readonly SpreadsheetFeatureKind[] =>
  SPREADSHEET_FEATURE_KINDS.filter(
    (kind) => (counts.get(kind) ?? anchors.get(kind)?.length ?? 0) > 0
  )
