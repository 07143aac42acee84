import { collapseChangedBlock, groupConstructs } from "./constructs.ts"
import type { PatchLine } from "./readPatchLines.ts"

export interface DiffSegment {
  readonly type: PatchLine["type"]
  /** Whole lines of markdown. */
  readonly content: string
  /** What stands in its place on the other side, for a change that has a partner. */
  readonly counterpartContent?: string | null
}

/** What looking for the best partners may cost. Beyond it, lines pair from the top. */
const MAX_ALIGNMENT_COMPARISONS = 10_000
/** By so much more alike, for each pair, lines have to be that are not paired from the top. */
const MIN_IMPROVEMENT_PER_PAIR = 0.15

/** The lines of both versions as pieces that are read as markdown. */
export function buildSegments(patchLines: readonly PatchLine[]): readonly DiffSegment[] {
  const lines = groupConstructs(patchLines).flatMap(collapseChangedBlock)
  const segments: DiffSegment[] = []
  let index = 0
  while (index < lines.length) {
    const unchanged = takeLines(lines, index, "unchanged")
    pushSegment(segments, { type: "unchanged", content: unchanged.content })
    const removed = takeLines(lines, unchanged.nextIndex, "removed")
    const added = takeLines(lines, removed.nextIndex, "added")
    pushChangedSegments(segments, removed.lines, added.lines)
    index = added.nextIndex
  }
  return segments
}

/** The run of lines of one type that begins there. */
export function takeLines(
  lines: readonly PatchLine[],
  startIndex: number,
  type: PatchLine["type"]
): {
  readonly content: string
  readonly lines: readonly PatchLine[]
  readonly nextIndex: number
} {
  let nextIndex = startIndex
  while (lines[nextIndex]?.type === type) nextIndex++
  const taken = lines.slice(startIndex, nextIndex)
  return { content: taken.map(({ content }) => content).join(""), lines: taken, nextIndex }
}

export function pushChangedSegments(
  segments: DiffSegment[],
  removed: readonly PatchLine[],
  added: readonly PatchLine[]
): void {
  const offset = getBestPairOffset(removed, added)
  if (offset === 0) {
    pushChangeBlock(segments, removed, added)
  } else if (added.length > removed.length) {
    const end = offset + removed.length
    pushChangeBlock(segments, [], added.slice(0, offset))
    pushChangeBlock(segments, removed, added.slice(offset, end))
    pushChangeBlock(segments, [], added.slice(end))
  } else {
    const end = offset + added.length
    pushChangeBlock(segments, removed.slice(0, offset), [])
    pushChangeBlock(segments, removed.slice(offset, end), added)
    pushChangeBlock(segments, removed.slice(end), [])
  }
}

/** By how many lines the shorter run is moved along the longer one, so that most of them are alike. */
export function getBestPairOffset(
  removed: readonly PatchLine[],
  added: readonly PatchLine[]
): number {
  const [shorter, longer] = removed.length < added.length ? [removed, added] : [added, removed]
  const pairs = shorter.length
  const surplus = longer.length - pairs
  if (pairs === 0 || surplus === 0 || pairs * (surplus + 1) > MAX_ALIGNMENT_COMPARISONS) return 0
  const shortTexts = shorter.map(({ content }) => stripWhitespace(content))
  const longTexts = longer.map(({ content }) => stripWhitespace(content))
  const score = (offset: number): number =>
    shortTexts.reduce(
      (sum, text, index) => sum + lineSimilarity(text, longTexts[index + offset]!),
      0
    )
  let best = 0
  let bestScore = score(0) + pairs * MIN_IMPROVEMENT_PER_PAIR
  for (let offset = 1; offset <= surplus; offset++) {
    const offsetScore = score(offset)
    if (offsetScore <= bestScore) continue
    best = offset
    bestScore = offsetScore
  }
  return best
}

/** All that went, then all that came. Lines at the same place are partners. */
export function pushChangeBlock(
  segments: DiffSegment[],
  removed: readonly PatchLine[],
  added: readonly PatchLine[]
): void {
  removed.forEach(({ content }, index) =>
    pushSegment(segments, {
      type: "removed",
      content,
      counterpartContent: added[index]?.content ?? null
    })
  )
  added.forEach(({ content }, index) =>
    pushSegment(segments, {
      type: "added",
      content,
      counterpartContent: removed[index]?.content ?? null
    })
  )
}

/** What stands alone joins the piece before it, if that is of its kind. */
export function pushSegment(segments: DiffSegment[], segment: DiffSegment): void {
  if (segment.content === "") return
  const last = segments.at(-1)
  const isAlone = ({ counterpartContent = null }: DiffSegment): boolean =>
    counterpartContent === null
  if (last?.type === segment.type && isAlone(last) && isAlone(segment)) {
    segments[segments.length - 1] = { ...last, content: last.content + segment.content }
  } else segments.push(segment)
}

const stripWhitespace = (text: string): string => text.trim()

/** How much two lines share at their beginnings and ends: 1 for equal ones, 0 for strangers. */
function lineSimilarity(a: string, b: string): number {
  const shorter = Math.min(a.length, b.length)
  if (shorter === 0) return a.length === b.length ? 1 : 0
  let start = 0
  while (start < shorter && a[start] === b[start]) start++
  let end = 0
  while (end < shorter - start && a.at(-1 - end) === b.at(-1 - end)) end++
  return (start + end) / Math.max(a.length, b.length)
}
