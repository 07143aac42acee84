import type { GitChange } from "#shared/desktop/modules/index.ts"

/** A tree of more is of no use to anybody, and takes seconds to draw. */
const MAX_SHOWN_CHANGES = 5000

interface FoundChanges {
  readonly count: number
  readonly changes: Iterable<{ readonly change: GitChange }>
}

/** Where there are too many, each group has its share, or the last would never show. */
export function toShownChanges(groups: readonly FoundChanges[]): readonly GitChange[] {
  const shares = shareOut(
    groups.map(({ count }) => count),
    MAX_SHOWN_CHANGES
  )
  return groups.flatMap(({ changes }, place) => takeFirst(changes, shares[place]!))
}

function takeFirst(changes: FoundChanges["changes"], count: number): readonly GitChange[] {
  const first: GitChange[] = []
  if (count === 0) return first
  for (const { change } of changes) if (first.push(change) === count) break
  return first
}

/** Whoever needs few places gets them all, and the others share what is left. */
function shareOut(needs: readonly number[], places: number): readonly number[] {
  const shares = needs.map(() => 0)
  const smallestFirst = [...needs.entries()].toSorted(([, one], [, other]) => one - other)
  let left = places
  for (const [done, [index, need]] of smallestFirst.entries()) {
    shares[index] = Math.min(need, Math.floor(left / (needs.length - done)))
    left -= shares[index]
  }
  return shares
}
