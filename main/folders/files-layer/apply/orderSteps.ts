import type { ApplyStep } from "./ApplyStep.ts"
import { buildGraph } from "./buildGraph.ts"
import { findCycles } from "./findCycles.ts"
import { sortByPriority } from "./sortByPriority.ts"

/** One step a cycle is nearly always enough. After so many rounds, all that can be staged are. */
const SINGLE_STAGING_ROUNDS = 8

/**
 * Puts the steps into an order in which none destroys or covers what another has yet to read. Files that
 * swap names wait for each other; then one of them goes through a temporary name.
 */
export function orderSteps({
  steps,
  stage
}: {
  readonly steps: readonly ApplyStep[]
  /** Splits a step into those that carry it out through a temporary name. */
  readonly stage: (step: ApplyStep) => readonly ApplyStep[]
}): readonly ApplyStep[] {
  const staged = new Set<ApplyStep>()
  let current = steps
  for (let round = 1; ; round++) {
    const graph = buildGraph(current)
    const cycles = findCycles(graph)
    if (cycles.length === 0) return sortByPriority(graph, ({ phase }) => phase)

    const chosen = new Set<ApplyStep>()
    for (const cycle of cycles) {
      const candidates = cycle.filter((step) => step.reads !== undefined && !staged.has(step))
      if (candidates.length === 0) throw new Error("The apply step can't order these changes.")
      const picked = round <= SINGLE_STAGING_ROUNDS ? [pickStaged(candidates)] : candidates
      for (const step of picked) chosen.add(step)
    }
    current = current.flatMap((step) => {
      if (!chosen.has(step)) return [step]
      const parts = stage(step)
      for (const part of parts) staged.add(part)
      return parts
    })
  }
}

/** A move costs two new names, a copy may cost its bytes on the way. */
function pickStaged(candidates: readonly ApplyStep[]): ApplyStep {
  const [first] = candidates
  const move = candidates.find((step) => step.movesAway !== undefined)
  return (move ?? first) as ApplyStep
}
