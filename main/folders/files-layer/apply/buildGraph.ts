import { posix } from "node:path"
import type { ApplyStep, StepGraph } from "./ApplyStep.ts"
import { createCopyBarriers } from "./createCopyBarriers.ts"
import { upwards } from "./upwards.ts"

/**
 * What has to wait for what:
 * - a copy sees its source as it was, so changes in there wait for it;
 * - an entry lands when its folder stands and its place is empty;
 * - a folder is removed when nothing is left in it.
 * A move finds its source wherever a folder above has gone meanwhile, and waits for none. So does a copy,
 * but not under a temporary name: an undo takes what comes from there for the entry itself.
 */
export function buildGraph(steps: readonly ApplyStep[]): StepGraph {
  const graph: StepGraph = new Map(steps.map((step) => [step, []]))
  const landings = new Map<string, ApplyStep>()
  const emptiers = new Map<string, ApplyStep>()
  const copiers = new Map<string, ApplyStep[]>()
  for (const step of steps) {
    if (step.landsAt !== undefined) landings.set(step.landsAt, step)
    if (step.movesAway !== undefined) emptiers.set(step.movesAway, step)
    else if (step.reads !== undefined) {
      const others = copiers.get(step.reads)
      if (others === undefined) copiers.set(step.reads, [step])
      else others.push(step)
    }
  }
  const barrierOf = createCopyBarriers({ graph, copiers })

  for (const step of steps) {
    const waitFor = (earlier: ApplyStep | undefined) => {
      if (earlier !== undefined && earlier !== step) graph.get(earlier)?.push(step)
    }
    const waitForCopies = (path: string | undefined) => {
      if (copiers.size === 0 || path === undefined) return
      for (const above of upwards(path)) waitFor(barrierOf(above))
    }
    for (const earlier of step.follows ?? []) waitFor(earlier)
    if (step.inside !== undefined) waitFor(landings.get(step.inside))
    if (step.landsAt !== undefined && step.changes !== undefined) {
      waitFor(emptiers.get(step.changes))
    }
    waitForCopies(step.changes)
    if (step.movesAway !== undefined) {
      if (step.stagedIn !== undefined) waitFor(barrierOf(step.movesAway))
      const folder = posix.dirname(step.movesAway)
      waitForCopies(folder)
      const removal = emptiers.get(folder)
      if (removal !== undefined && removal.reads === undefined) graph.get(step)?.push(removal)
    }
  }
  return graph
}
