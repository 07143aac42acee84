/** Indices in an order in which each comes after those that it needs. What waits in a circle is left out. */
export function sortByNeeds(needs: readonly (readonly number[])[]): readonly number[] {
  const waiting = Int32Array.from(needs, ({ length }) => length)
  const neededBy: number[][] = needs.map(() => [])
  for (const [index, others] of needs.entries()) {
    for (const other of others) neededBy[other]!.push(index)
  }
  const sorted = [...needs.keys()].filter((index) => waiting[index] === 0)
  for (const index of sorted) {
    for (const next of neededBy[index]!) if (--waiting[next]! === 0) sorted.push(next)
  }
  return sorted
}
