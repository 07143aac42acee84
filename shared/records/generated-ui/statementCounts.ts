/** For each statement of a program those that it refers to, one entry for each time. */
export type StatementReferences = ReadonlyMap<string, readonly string[]>

/** How many statements each one becomes when everything that it refers to is written out. */
export function countExpandedStatements(
  references: StatementReferences
): ReadonlyMap<string, number> {
  return addUp(references.keys(), (id) => references.get(id), { own: 1 })
}

/** How often each statement then stands in `top`. */
export function countCopies(
  references: StatementReferences,
  top: string
): ReadonlyMap<string, number> {
  const parents = new Map<string, string[]>()
  for (const [id, targets] of references) {
    for (const target of targets) {
      const known = parents.get(target)
      if (known) known.push(id)
      else parents.set(target, [id])
    }
  }
  const copies = new Map([[top, 1]])
  return addUp(references.keys(), (id) => parents.get(id), { own: 0, sums: copies })
}

interface OpenSum {
  readonly id: string
  readonly links: readonly string[]
  next: number
  sum: number
}

/**
 * For each id its own value and the sums of its links. In a circle, the id that is still being added up
 * counts nothing. A loop, because programs may be one long chain.
 */
function addUp(
  ids: Iterable<string>,
  linksOf: (id: string) => readonly string[] | undefined,
  { own, sums = new Map() }: { readonly own: number; readonly sums?: Map<string, number> }
): ReadonlyMap<string, number> {
  const begin = (id: string): OpenSum => ({ id, links: linksOf(id) ?? [], next: 0, sum: own })
  for (const first of ids) {
    if (sums.has(first)) continue
    const open = [begin(first)]
    const openIds = new Set([first])
    for (let current = open.at(-1); current; current = open.at(-1)) {
      const link = current.links[current.next++]
      if (link === undefined) {
        open.pop()
        openIds.delete(current.id)
        sums.set(current.id, current.sum)
        const outer = open.at(-1)
        if (outer) outer.sum += current.sum
      } else if (sums.has(link)) {
        current.sum += sums.get(link)!
      } else if (!openIds.has(link)) {
        open.push(begin(link))
        openIds.add(link)
      }
    }
  }
  return sums
}
