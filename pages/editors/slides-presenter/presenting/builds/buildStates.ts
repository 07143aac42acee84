/*
 * Computes how elements look before, during and after their builds, without touching the page.
 * buildStates folds the builds in playing order into one state for each target; buildAt gives the
 * state at one moment and serves afterBuild too, as the moment at which a build is over. A moment
 * has two sides, so that a jump has a value before and one after it.
 */
import type { SlideBuild } from "#engines/presentation/index.ts"
import { type AnimatedState, DRAWN } from "./AnimatedState.ts"
import { effectAt } from "./effectAt.ts"
import { emphasisLengthMs, emphasisPartway, type Side } from "./emphasis.ts"
import type { Geometry } from "./geometry.ts"
import { pathPointAt, playablePath } from "./motionPath.ts"

/** A build with what it moves on the drawn slide. */
export interface BuildEntry<Target = SVGGraphicsElement> {
  readonly build: SlideBuild
  readonly targets: readonly Target[]
}

/**
 * Returns a copy. Builds with equal step and delay keep their given order.
 */
export const inPlayingOrder = <Entry extends BuildEntry<unknown>>(
  entries: readonly Entry[]
): readonly Entry[] =>
  entries.toSorted(
    ({ build: one }, { build: other }) => one.step - other.step || one.delayMs - other.delayMs
  )

/** What comes later is hidden, what leaves later is still there. */
export function buildStates<Target>(
  entries: readonly BuildEntry<Target>[],
  played: (build: SlideBuild) => boolean
): ReadonlyMap<Target, AnimatedState> {
  const states = new Map<Target, AnimatedState>()
  for (const { build, targets } of inPlayingOrder(entries)) {
    for (const target of targets) {
      const state = states.get(target) ?? DRAWN
      states.set(target, played(build) ? afterBuild(state, build) : beforeBuild(state, build))
    }
  }
  return states
}

/**
 * The first entrance or exit of an element decides. With an entrance at step 1 and an exit at step
 * 3, it is hidden at step 0: the exit finds visible already set.
 */
function beforeBuild(state: AnimatedState, { presetClass }: SlideBuild): AnimatedState {
  const shows = presetClass === "entrance" || presetClass === "exit"
  return shows && state.visible === undefined
    ? { ...state, visible: presetClass === "exit" }
    : state
}

/**
 * Needs no geometry, since the end of an entrance or exit doesn't go through effectAt.
 */
export const afterBuild = (state: AnimatedState, build: SlideBuild): AnimatedState =>
  buildAt(state, build, buildLengthMs(build), "after", undefined)

export const buildLengthMs = ({ presetClass, durationMs, emphasis }: SlideBuild): number =>
  presetClass === "emphasis" && emphasis ? emphasisLengthMs(emphasis) : durationMs

/** A state so long after a build has begun. Before that it hasn't changed. */
export function buildAt(
  state: AnimatedState,
  build: SlideBuild,
  elapsedMs: number,
  side: Side,
  geometry: Geometry | undefined
): AnimatedState {
  if (elapsedMs < 0 || (elapsedMs === 0 && side === "before")) return state
  const lengthMs = buildLengthMs(build)
  const isOver = elapsedMs > lengthMs || (elapsedMs === lengthMs && side === "after")
  const progress = lengthMs === 0 ? 1 : Math.min(elapsedMs / lengthMs, 1)
  switch (build.presetClass) {
    case "entrance":
      return isOver
        ? { ...state, visible: true }
        : effectAt(state, build.effect, progress, geometry)
    // Runs the effect backwards: a fade of 500 ms has 0.75 of the opacity after 125 ms.
    case "exit":
      return isOver
        ? { ...state, visible: false }
        : effectAt(state, build.effect, 1 - progress, geometry)
    case "emphasis":
      return build.emphasis ? emphasisPartway(state, build.emphasis, elapsedMs, side) : state
    case "path": {
      const stops = build.path && stopsOf(build.path)
      if (!stops) return state
      const { x, y } = pathPointAt(stops, easeInOut(progress))
      return { ...state, x, y }
    }
    default:
      return state
  }
}

/** Each frame of an animation asks for them. */
const known = new WeakMap<object, ReturnType<typeof playablePath>>()

/**
 * Asks has, so that a path without playable stops is remembered too. The key is the object itself,
 * so a path must not be changed in place.
 */
function stopsOf(path: NonNullable<SlideBuild["path"]>): ReturnType<typeof playablePath> {
  if (!known.has(path)) known.set(path, playablePath(path))
  return known.get(path)!
}

/**
 * Slow at both ends: 0.25 becomes about 0.15, while 0.5 stays 0.5.
 */
const easeInOut = (progress: number): number => (1 - Math.cos(Math.PI * progress)) / 2
