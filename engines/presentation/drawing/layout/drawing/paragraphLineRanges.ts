/*
 * Groups neighbouring lines that share a paragraph index into half-open ranges of positions in the
 * given list.
 */
import type { LaidOutLine } from "../body/TextLayout.ts"

/** The lines of one paragraph. */
export interface ParagraphLineRange {
  readonly paragraphIndex: number
  readonly start: number
  /** One past the last. */
  readonly end: number
}

export function paragraphLineRanges(
  lines: readonly Pick<LaidOutLine, "paragraphIndex">[]
): readonly ParagraphLineRange[] {
  const ranges: { -readonly [Field in keyof ParagraphLineRange]: number }[] = []
  for (const [index, { paragraphIndex }] of lines.entries()) {
    const last = ranges.at(-1)
    // Only the last range is compared, so lines of a paragraph have to be adjacent. Indices 0, 0,
    // 1 give 0 to 2 and 2 to 3.
    if (last?.paragraphIndex === paragraphIndex) last.end = index + 1
    else ranges.push({ paragraphIndex, start: index, end: index + 1 })
  }
  return ranges
}
