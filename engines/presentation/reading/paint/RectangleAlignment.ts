/** A corner, the middle of an edge, or the centre of a box. */
export type RectangleAlignment = (typeof RECTANGLE_ALIGNMENTS)[number]

export const RECTANGLE_ALIGNMENTS = ["tl", "t", "tr", "l", "ctr", "r", "bl", "b", "br"] as const

export function parseRectangleAlignment(
  text: string | undefined,
  fallback: RectangleAlignment
): RectangleAlignment {
  return RECTANGLE_ALIGNMENTS.find((alignment) => alignment === text) ?? fallback
}
