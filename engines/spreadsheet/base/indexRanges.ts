/** Whole numbers, both ends included. */
export interface IndexRange {
  readonly start: number
  readonly end: number
}

/** In order, each index once, and neighbours joined. */
export function compactIndexRanges(ranges: readonly IndexRange[]): readonly IndexRange[] {
  const compacted: IndexRange[] = []
  for (const { start, end } of ranges.toSorted(
    (one, other) => one.start - other.start || one.end - other.end
  )) {
    const last = compacted.at(-1)
    if (last && start <= last.end + 1) {
      compacted[compacted.length - 1] = { start: last.start, end: Math.max(last.end, end) }
    } else compacted.push({ start, end })
  }
  return compacted
}

/** `compacted` comes from `compactIndexRanges`. */
export function indexInRanges(compacted: readonly IndexRange[], index: number): boolean {
  let first = 0
  let last = compacted.length - 1
  while (first <= last) {
    const middle = (first + last) >>> 1
    const { start, end } = compacted[middle]!
    if (index < start) last = middle - 1
    else if (index > end) first = middle + 1
    else return true
  }
  return false
}
