/*
 * Turns a stored image part into bytes and a content type that a page can show, and builds the
 * lookup that gives a part's content type by its path. Bytes are read only once the type or path
 * has shown that the image can be used. Metafiles go through a converter to SVG, and the rest are
 * handed on unchanged.
 */
import {
  CONTENT_TYPES_PART,
  readContentTypes,
  resolveContentType
} from "../../office-files/index.ts"
import { readXlsxPartTrees } from "../package/readXlsxPartTrees.ts"
import type { XlsxBudgetedPart } from "../package/XlsxBudgetedPart.ts"
import type { XlsxWorkbook } from "../package/XlsxWorkbook.ts"
import type { SpreadsheetImagePart } from "./SpreadsheetDrawings.ts"

const METAFILE = /(?:^|[-/.])(?:emf|wmf)$/i
const SHOWN_BY_PAGES =
  /^image\/(?:png|jpe?g|pjpeg|gif|(?:x-ms-)?bmp|svg\+xml|webp|avif|(?:x-|vnd\.microsoft\.)icon)$/i

/** Nothing for what no page can show. */
export async function readImagePart(
  part: XlsxBudgetedPart,
  contentType: string
): Promise<SpreadsheetImagePart | undefined> {
  const partPath = part.name
  // Either sign is enough: a part named image1.emf is converted even when its declared type is
  // image/png.
  if (!METAFILE.test(contentType) && !METAFILE.test(partPath)) {
    if (!SHOWN_BY_PAGES.test(contentType)) return undefined
    return { partPath, contentType, bytes: await part.bytes() }
  }
  // Loaded on demand, so the converter costs nothing here until a metafile turns up.
  const { convertMetafile } = await import("./convertMetafile.ts")
  const svg = await convertMetafile(await part.bytes())
  return svg && { partPath, contentType: "image/svg+xml", bytes: svg }
}

/** Tells what a part is, by its path. */
export async function readPartTypes(workbook: XlsxWorkbook): Promise<(path: string) => string> {
  const part = workbook.package.part(CONTENT_TYPES_PART)
  const trees = part && (await readXlsxPartTrees(part))
  const { defaults, overrides } = readContentTypes({ parse: () => trees })
  return (path) => resolveContentType(path, defaults, overrides)
}
