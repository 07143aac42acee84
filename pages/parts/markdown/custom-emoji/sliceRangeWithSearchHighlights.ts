export interface HighlightPart {
  readonly isHighlighted: boolean
  readonly text: string
}

/** From `start` up to `end`, which is no part of it. */
export type MatchRange = readonly [start: number, end: number]

/** A slice of a text. The ranges come in the order of their starts, and may overlap. */
export function sliceRangeWithSearchHighlights(
  text: string,
  rangeStart: number,
  rangeEnd: number,
  matchRanges: readonly MatchRange[]
): readonly HighlightPart[] {
  const parts: HighlightPart[] = []
  let cursor = rangeStart
  const addUntil = (end: number, isHighlighted: boolean): void => {
    if (end <= cursor) return
    parts.push({ isHighlighted, text: text.slice(cursor, end) })
    cursor = end
  }
  for (const [start, end] of matchRanges) {
    if (start >= rangeEnd) break
    if (end <= rangeStart) continue
    addUntil(start, false)
    addUntil(Math.min(end, rangeEnd), true)
  }
  addUntil(rangeEnd, false)
  return parts.filter(({ text }) => text !== "")
}
