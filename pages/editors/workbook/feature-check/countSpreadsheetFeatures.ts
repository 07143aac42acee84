import { unzipSync } from "fflate"
import { base64ToBytes } from "../../../base/desktop-api/index.ts"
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
  "sheet"
] as const
export type SpreadsheetFeatureKind = (typeof SPREADSHEET_FEATURE_KINDS)[number]

/** Of each kind, either where they lie or how many there are. */
export interface FeatureCensus {
  readonly counts: ReadonlyMap<SpreadsheetFeatureKind, number>
  readonly anchors: ReadonlyMap<SpreadsheetFeatureKind, readonly FeatureAnchor[]>
}

/** Unpacked. Whoever has a larger workbook wants no pause for our numbers. */
const MAX_CENSUS_BYTES = 8 * 1024 * 1024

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

/** Null for a file that can't be read, or that is too large to look at in passing. */
export function countSpreadsheetFeatures(workbookBase64: string): FeatureCensus | null {
  let unpackedBytes = 0
  const paths: string[] = []
  let parts: PackageParts
  try {
    parts = unzipSync(base64ToBytes(workbookBase64), {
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
    const xml = readText(parts, path)
    for (const { kind, element, attribute } of anchored) {
      const found = startTags(xml, element).flatMap((tag) =>
        anchorsOf(sheetName, readAttribute(tag, attribute))
      )
      anchors.set(kind, [...(anchors.get(kind) ?? []), ...found])
    }
  }
  const workbook = readText(parts, "xl/workbook.xml")
  const counts = new Map<SpreadsheetFeatureKind, number>([
    ["defined_name", startTags(workbook, "definedName").length],
    ["sheet", startTags(workbook, "sheet").length],
    ...counted.map(
      ({ kind, path }) => [kind, paths.filter((name) => path.test(name)).length] as const
    )
  ])
  return { counts, anchors }
}

/** Those that a workbook has at all. */
export const listPresentFeatures = ({
  counts,
  anchors
}: FeatureCensus): readonly SpreadsheetFeatureKind[] =>
  SPREADSHEET_FEATURE_KINDS.filter(
    (kind) => (counts.get(kind) ?? anchors.get(kind)?.length ?? 0) > 0
  )
