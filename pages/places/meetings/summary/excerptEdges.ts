/** Characters that are shown of each end of a long excerpt. */
const SUMMARY_CITATION_EXCERPT_EDGE_LENGTH = 120

/** Its beginning and its end, cut between words. The end is null when the excerpt is short enough to be whole. */
export function splitExcerpt(text: string): readonly [start: string, end: string | null] {
  const excerpt = text.trim()
  if (excerpt.length <= 2 * SUMMARY_CITATION_EXCERPT_EDGE_LENGTH) return [excerpt, null]
  return [getExcerptStartAtWordBoundary(excerpt), getExcerptEndAtWordBoundary(excerpt)]
}

export function getExcerptStartAtWordBoundary(
  excerpt: string,
  length = SUMMARY_CITATION_EXCERPT_EDGE_LENGTH
): string {
  const start = excerpt.slice(0, length).trimEnd()
  if (!splitsWord(excerpt, length)) return start
  return start.replace(/(?<!\s)\s+\S*$/, "") || start
}

export function getExcerptEndAtWordBoundary(
  excerpt: string,
  length = SUMMARY_CITATION_EXCERPT_EDGE_LENGTH
): string {
  const from = Math.max(0, excerpt.length - length)
  const end = excerpt.slice(from).trimStart()
  if (!splitsWord(excerpt, from)) return end
  return end.replace(/^\S*\s+/, "") || end
}

/** Whether letters of one word stand on both sides. */
const splitsWord = (text: string, at: number): boolean =>
  /\S/.test(text[at - 1] ?? "") && /\S/.test(text[at] ?? "")
