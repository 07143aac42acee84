import type { ApplyStep, StepGraph } from "./ApplyStep.ts"

/**
 * Whoever changes something in a folder that is copied has to wait for all its copies. They wait for one
 * step that does nothing: a link from each copy to each change would grow with the square of both.
 */
export function createCopyBarriers({
  graph,
  copiers
}: {
  readonly graph: StepGraph
  /** The copies of an entry, by its path before the apply. */
  readonly copiers: ReadonlyMap<string, readonly ApplyStep[]>
}): (path: string) => ApplyStep | undefined {
  const barriers = new Map<string, ApplyStep>()
  return (path) => {
    const copies = copiers.get(path)
    const first = copies?.[0]
    if (copies === undefined || first === undefined) return undefined
    const known = barriers.get(path)
    if (known !== undefined) return known
    const barrier: ApplyStep = {
      entry: first.entry,
      phase: first.phase,
      isPreparation: true,
      isBarrier: true,
      run: async () => {}
    }
    barriers.set(path, barrier)
    graph.set(barrier, [])
    for (const copy of copies) graph.get(copy)?.push(barrier)
    return barrier
  }
}
