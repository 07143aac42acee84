import { CONTENT_TYPES_PART, readContentTypes, resolveContentType } from "../../office-files/index.ts"
import { readXlsxPartTrees } from "../package/readXlsxPartTrees.ts"
import type { XlsxBudgetedPart } from "../package/XlsxBudgetedPart.ts"
import type { XlsxWorkbook } from "../package/XlsxWorkbook.ts"
import type { SpreadsheetImagePart } from "./SpreadsheetDrawings.ts"

const METAFILE = /(?:^|[-/.])(?:emf|wmf)$/i

/** Nothing for what no page can show. */
export async function readImagePart(
  workbook: XlsxWorkbook,
  part: XlsxBudgetedPart
): Promise<SpreadsheetImagePart | undefined> {
  const partPath = part.name
  const contentType = await readContentType(workbook, partPath)
  const bytes = await part.bytes()
  if (!METAFILE.test(contentType) && !METAFILE.test(partPath)) {
    return contentType.startsWith("image/") ? { partPath, contentType, bytes } : undefined
  }
  // What plays their records is large, and few workbooks have one.
  const { convertMetafileToSvg } = await import("../../metafile/index.ts")
  const svg = await convertMetafileToSvg(bytes)
  return svg === null
    ? undefined
    : { partPath, contentType: "image/svg+xml", bytes: new TextEncoder().encode(svg) }
}

async function readContentType(workbook: XlsxWorkbook, partPath: string): Promise<string> {
  const part = workbook.package.part(CONTENT_TYPES_PART)
  const trees = part && (await readXlsxPartTrees(part))
  const { defaults, overrides } = readContentTypes({ parse: () => trees })
  return resolveContentType(partPath, defaults, overrides)
}
