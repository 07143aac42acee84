import type { SlideBuild } from "#engines/presentation/index.ts"
import type { AnimatedState } from "./AnimatedState.ts"

type BuildEmphasis = NonNullable<SlideBuild["emphasis"]>
type EmphasisBehaviour = BuildEmphasis["behaviours"][number]

/** At the moment in which one pass ends and the next begins, both are true. */
export type Side = "before" | "after"

const passesOf = ({
  repeat,
  autoReverse
}: {
  readonly repeat: number
  readonly autoReverse: boolean
}): number => (autoReverse ? 2 * repeat : repeat)

/** How long all behaviours take once. */
export const emphasisCycleMs = ({ behaviours }: BuildEmphasis): number =>
  Math.max(
    0,
    ...behaviours.map((behaviour) => behaviour.delayMs + behaviour.durationMs * passesOf(behaviour))
  )

/** Where a pass is, from 0 to 1, after so many passes. Each second one may run backwards. */
function passPosition(passes: number, autoReverse: boolean, side: Side): number {
  if (passes <= 0) return 0
  const pass = side === "before" ? Math.ceil(passes) - 1 : Math.floor(passes)
  const position = passes - pass
  return autoReverse && pass % 2 === 1 ? 1 - position : position
}

/** How far a behaviour has come, from 0 to 1. */
export function behaviourProgress(
  behaviour: EmphasisBehaviour,
  timeMs: number,
  side: Side
): number {
  const elapsedMs = timeMs - behaviour.delayMs
  if (behaviour.durationMs <= 0) {
    return elapsedMs > 0 || (elapsedMs === 0 && side === "after") ? 1 : 0
  }
  const passes = passesOf(behaviour)
  const done = elapsedMs / behaviour.durationMs
  return done >= passes
    ? passPosition(passes, behaviour.autoReverse, "before")
    : passPosition(done, behaviour.autoReverse, side)
}

/** A state with an emphasis at a time of its cycle. */
export function emphasisAt(
  state: AnimatedState,
  { behaviours }: BuildEmphasis,
  timeMs: number,
  side: Side
): AnimatedState {
  let { opacity, rotation, scaleX, scaleY } = state
  for (const behaviour of behaviours) {
    const progress = behaviourProgress(behaviour, timeMs, side)
    const { change } = behaviour
    if (change.kind === "rotate") rotation += change.degrees * progress
    else if (change.kind === "scale") {
      scaleX *= 1 + (change.x - 1) * progress
      scaleY *= 1 + (change.y - 1) * progress
    }
    // Of several the last one counts.
    else opacity = state.opacity + (change.opacity - state.opacity) * progress
  }
  return { ...state, opacity, rotation, scaleX, scaleY }
}

/** A state after an emphasis has begun. One without an end comes back to where it began. */
export function emphasisPartway(
  state: AnimatedState,
  emphasis: BuildEmphasis,
  elapsedMs: number,
  side: Side
): AnimatedState {
  const { repeat, autoReverse } = emphasis
  const cycleMs = emphasisCycleMs(emphasis)
  if (repeat === "indefinite") return state
  const passes = passesOf({ repeat, autoReverse })
  const done = cycleMs === 0 ? passes : elapsedMs / cycleMs
  if (done >= passes) {
    return emphasisAt(
      state,
      emphasis,
      passPosition(passes, autoReverse, "before") * cycleMs,
      "after"
    )
  }
  const pass = side === "before" ? Math.ceil(done) - 1 : Math.floor(done)
  const isBackwards = autoReverse && pass % 2 === 1
  const seenFrom = isBackwards ? (side === "before" ? "after" : "before") : side
  return emphasisAt(state, emphasis, passPosition(done, autoReverse, side) * cycleMs, seenFrom)
}

export const emphasisLengthMs = (emphasis: BuildEmphasis): number =>
  emphasis.repeat === "indefinite"
    ? 0
    : emphasisCycleMs(emphasis) *
      passesOf({ repeat: emphasis.repeat, autoReverse: emphasis.autoReverse })
