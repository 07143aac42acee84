export interface HighlightPart {
  readonly isHighlighted: boolean
  readonly text: string
}

/** From `start` up to `end`, which is no part of it. */
export type MatchRange = readonly [start: number, end: number]

// Private characters: no message holds them.
const MATCH_START = "\uE0F0"
const MATCH_END = "\uE0F1"

/** A piece of a message as plain text, with what was found in it. The service marks that with "<b>". */
export function splitMessageSearchPreview(highlight: string): readonly HighlightPart[] {
  const text = highlight
    .replaceAll("<b>", MATCH_START)
    .replaceAll("</b>", MATCH_END)
    .replaceAll(/<\/?think>/g, " ")
    .replaceAll(/!?\[([^\]]*)\]\([^)]*\)/g, "$1")
    .replaceAll(/^[ \t]*(?:#{1,6}|>|[-*+]|\d+\.)[ \t]+/gm, "")
    .replaceAll(/```\w*|\*+|__|~~|`/g, "")
    .replaceAll(/\s+/g, " ")
    .trim()
  return text.split(MATCH_END).flatMap((piece) => {
    const [plain = "", found = ""] = piece.split(MATCH_START, 2)
    return [part(plain, false), part(found, true)].filter(({ text }) => text !== "")
  })
}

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
    parts.push(part(text.slice(cursor, end), isHighlighted))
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

const part = (text: string, isHighlighted: boolean): HighlightPart => ({ isHighlighted, text })
