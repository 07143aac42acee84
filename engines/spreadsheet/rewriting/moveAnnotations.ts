/*
 * Finds annotations whose ranges differ between file and grid, and turns each into a replacement
 * for its bytes in the part.
 */
import { setXmlTagAttributes } from "../../office-files/index.ts"
import { formatRangeReference } from "../base/cellReference.ts"
import type { CellAnnotation } from "../cells/AnnotationReading.ts"
import type { SpreadsheetRange } from "../changes/SpreadsheetWorkbookChange.ts"
import type { ByteReplacement } from "./applyByteReplacements.ts"

/** Those that belong to other cells now. A save changes no others. */
export const findMovedAnnotations = (
  before: readonly CellAnnotation[],
  after: readonly (readonly SpreadsheetRange[])[]
): readonly CellAnnotation[] =>
  before.flatMap((annotation, place) => {
    // The two lists are matched by position, so they must keep the same order. An annotation
    // without a counterpart counts as unmoved.
    const ranges = after[place]
    const isMoved = ranges && toText(ranges) !== toText(annotation.ranges)
    return isMoved ? [{ ...annotation, ranges }] : []
  })

export const writeAnnotation = (
  bytes: Uint8Array,
  { ranges, start, end, attribute }: CellAnnotation
): ByteReplacement => {
  const written = toText(ranges)
  // Without an attribute, the bytes are the reference text itself; otherwise they are a tag, of
  // which only that attribute is set.
  if (!attribute) return { start, end, xml: written }
  const tag = new TextDecoder().decode(bytes.subarray(start, end))
  return { start, end, xml: setXmlTagAttributes(tag, { [attribute]: written }) }
}

const toText = (ranges: readonly SpreadsheetRange[]): string =>
  ranges.map(formatRangeReference).join(" ")
