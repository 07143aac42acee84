/*
 * Measures the heads of an outline without drawing them, for callers that must place or shorten a
 * line themselves.
 */
import type { RendererOutline } from "../../model/RendererPaint.ts"
import { buildMarker, type LineHead } from "./buildMarker.ts"
import { outlineWidth } from "./renderOutlineAttrs.ts"

export type LineEndSize = Pick<LineHead, "length" | "inset">

/** The heads at the start and at the end of a line. */
export function arrowheadSizes(outline: RendererOutline | null | undefined): {
  readonly head: LineEndSize | undefined
  readonly tail: LineEndSize | undefined
} {
  const sizeOf = (end: "headEnd" | "tailEnd") => {
    // A missing outline, or an end without a head, gives undefined, so callers can test for a head
    // directly.
    const head = outline && buildMarker(outline[end], outlineWidth(outline))
    return head ? { length: head.length, inset: head.inset } : undefined
  }
  return { head: sizeOf("headEnd"), tail: sizeOf("tailEnd") }
}
