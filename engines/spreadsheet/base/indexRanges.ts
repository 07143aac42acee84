/** Whole numbers, both ends included. */
export interface IndexRange {
  readonly start: number
  readonly end: number
}

/** In order, with neighbours joined. */
function compactIndexRanges(ranges: readonly IndexRange[]): readonly IndexRange[] {
  const compacted: IndexRange[] = []
  // Sorting by start means that only the last joined range can touch the next one. The caller's
  // list keeps its order, as toSorted copies.
  for (const { start, end } of ranges.toSorted(
    (one, other) => one.start - other.start || one.end - other.end
  )) {
    const last = compacted.at(-1)
    // The 1 joins ranges that merely touch: 1 to 3 and 4 to 6 become 1 to 6.
    if (last && start <= last.end + 1) {
      compacted[compacted.length - 1] = { start: last.start, end: Math.max(last.end, end) }
    } else compacted.push({ start, end })
  }
  return compacted
}

/** In order, each once. */
export function* iterateIndexesInRanges(ranges: readonly IndexRange[]): Generator<number> {
  for (const { start, end } of compactIndexRanges(ranges)) {
    for (let index = start; index <= end; index++) yield index
  }
}
