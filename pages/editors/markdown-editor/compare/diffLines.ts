export interface LineChange {
  readonly type: "same" | "added" | "removed"
  readonly lines: readonly string[]
}

/**
 * What became of the lines. Lines that stand once in both texts hold them together, so a moved paragraph costs
 * no more than any other, and twice the text takes twice the time.
 */
export function diffLines(before: readonly string[], after: readonly string[]): LineChange[] {
  const changes: { type: LineChange["type"]; lines: string[] }[] = []
  const add = (type: LineChange["type"], lines: readonly string[]) => {
    if (lines.length === 0) return
    if (changes.at(-1)?.type !== type) changes.push({ type, lines: [] })
    const last = changes.at(-1)!
    for (const line of lines) last.lines.push(line)
  }

  let oldStart = 0
  let newStart = 0
  for (const [oldAnchor, newAnchor] of [
    ...findAnchors(before, after),
    [before.length, after.length] as const
  ]) {
    const old = before.slice(oldStart, oldAnchor)
    const now = after.slice(newStart, newAnchor)
    const shorter = Math.min(old.length, now.length)
    let start = 0
    while (start < shorter && old[start] === now[start]) start++
    let end = 0
    while (end < shorter - start && old.at(-1 - end) === now.at(-1 - end)) end++
    add("same", now.slice(0, start))
    add("removed", old.slice(start, old.length - end))
    add("added", now.slice(start, now.length - end))
    add("same", now.slice(now.length - end))
    add("same", after.slice(newAnchor, newAnchor + 1))
    oldStart = oldAnchor + 1
    newStart = newAnchor + 1
  }
  return changes
}

/** Pairs of places of lines that are unique in both texts, in the same order in both: the most there are. */
function findAnchors(before: readonly string[], after: readonly string[]) {
  const places = findUnique(before)
  const pairs = [...findUnique(after)].flatMap(([line, now]) => {
    const old = places.get(line)
    return old === undefined ? [] : [{ old, now }]
  })
  // The longest rising row: `ends[n]` is the pair with the lowest end that a row of n + 1 pairs can have.
  const ends: number[] = []
  const previous: number[] = []
  pairs.forEach(({ old }, index) => {
    let low = 0
    let high = ends.length
    while (low < high) {
      const middle = (low + high) >> 1
      if (pairs[ends[middle]!]!.old < old) low = middle + 1
      else high = middle
    }
    previous[index] = ends[low - 1] ?? -1
    ends[low] = index
  })
  const anchors: (readonly [old: number, now: number])[] = []
  for (let index = ends.at(-1) ?? -1; index >= 0; index = previous[index]!) {
    anchors.push([pairs[index]!.old, pairs[index]!.now])
  }
  return anchors.toReversed()
}

function findUnique(lines: readonly string[]): ReadonlyMap<string, number> {
  const places = new Map<string, number>()
  lines.forEach((line, index) => places.set(line, places.has(line) ? -1 : index))
  for (const [line, place] of places) if (place < 0) places.delete(line)
  return places
}
