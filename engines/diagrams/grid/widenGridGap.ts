import type { GridCell } from "./GridCell.ts"

/**
 * Makes room between two cells: the gap between them grows, in the innermost container that holds both. False
 * when there is no such gap. Widening twice does not add up.
 */
export function widenGridGap(
  parentOf: (index: number) => GridCell | undefined,
  a: GridCell,
  b: GridCell,
  isVertical: boolean,
  extra: number,
  first: Map<string, readonly number[]>
): boolean {
  const branches = findBranches(parentOf, a, b)
  if (!branches) return false
  const { container, one, other } = branches
  let index: number
  if (isVertical) {
    if (one.row === other.row) return false
    index = Math.max(one.row, other.row) - 1
  } else {
    const [left, right] = one.col <= other.col ? [one, other] : [other, one]
    if (right.col < left.col + left.span) return false
    index = right.col - 1
  }
  const list = isVertical ? "rowGaps" : "colGaps"
  const key = `${container.index} ${list}`
  if (!first.has(key)) first.set(key, container[list])
  const gaps = Array.from(
    { length: Math.max(container[list].length, index + 1) },
    (_, at) => container[list][at] ?? 0
  )
  gaps[index] = Math.max(gaps[index]!, (first.get(key)![index] ?? 0) + extra)
  container[list] = gaps
  return true
}

function findBranches(parentOf: (index: number) => GridCell | undefined, a: GridCell, b: GridCell) {
  /** Each container around the first cell, with the child of it on that side. */
  const around = new Map<GridCell, GridCell>()
  let child = a
  for (let parent = parentOf(a.index); parent; parent = parentOf(parent.index)) {
    if (parent === b) return null
    around.set(parent, child)
    child = parent
  }
  let other = b
  for (let parent = parentOf(b.index); parent; parent = parentOf(parent.index)) {
    if (parent === a) return null
    const one = around.get(parent)
    if (one) return { container: parent, one, other }
    other = parent
  }
  return null
}
