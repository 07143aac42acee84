/**
 * Gives the groups of steps that wait for each other, each group once (Tarjan). It keeps its own stack:
 * a chain of waiting steps may be as long as the change set.
 */
export function findCycles<Step>(
  graph: ReadonlyMap<Step, readonly Step[]>
): readonly (readonly Step[])[] {
  const visits = new Map<Step, Visit<Step>>()
  const open: Visit<Step>[] = []
  const cycles: (readonly Step[])[] = []

  for (const root of graph.keys()) {
    if (visits.has(root)) continue
    const path = [enter(root)]
    for (let visit = path.at(-1); visit !== undefined; visit = path.at(-1)) {
      const follower = visit.followers[visit.seenCount]
      if (follower === undefined) {
        path.pop()
        const above = path.at(-1)
        if (above !== undefined) above.lowest = Math.min(above.lowest, visit.lowest)
        if (visit.lowest === visit.index) close(visit)
        continue
      }
      visit.seenCount++
      const known = visits.get(follower)
      if (known === undefined) path.push(enter(follower))
      else if (known.isOpen) visit.lowest = Math.min(visit.lowest, known.index)
    }
  }
  return cycles

  function enter(step: Step): Visit<Step> {
    const visit: Visit<Step> = {
      step,
      followers: graph.get(step) ?? [],
      index: visits.size,
      lowest: visits.size,
      seenCount: 0,
      isOpen: true
    }
    visits.set(step, visit)
    open.push(visit)
    return visit
  }

  function close(first: Visit<Step>) {
    const group = open.splice(open.lastIndexOf(first))
    for (const visit of group) visit.isOpen = false
    if (group.length > 1) cycles.push(group.map(({ step }) => step))
  }
}

interface Visit<Step> {
  readonly step: Step
  readonly followers: readonly Step[]
  readonly index: number
  /** Of the earliest step that this one leads back to. */
  lowest: number
  seenCount: number
  isOpen: boolean
}
