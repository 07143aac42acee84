/*
 * Puts the elements of one slide into the state of a step, either at once as inline styles or over
 * time as browser animations. play first calls show for the step before, then gives each moved
 * element one animation whose keyframes are sampled from the states of its builds. All running
 * animations, endless ones included, share one list, which show, and so play, empties before
 * anything new starts. Finished animations hold their last frame until then.
 */
import type { SlideBuild } from "#engines/presentation/index.ts"
import { createPlaybackHandle, type PlaybackHandle } from "../transitions/createPlaybackHandle.ts"
import { clipPathOf } from "../transitions/tiles.ts"
import { type AnimatedState, DRAWN, isTransformed } from "./AnimatedState.ts"
import {
  buildAt,
  type BuildEntry,
  buildLengthMs,
  buildStates,
  inPlayingOrder
} from "./buildStates.ts"
import { emphasisAt, emphasisCycleMs, type Side } from "./emphasis.ts"
import { type Geometry, measureTarget, styleOf } from "./geometry.ts"
import { planTyping } from "./planTyping.ts"

export interface BuildPlayer {
  /** The slide as it is after a step. What never ends goes on, if `looping`. */
  readonly show: (step: number, looping?: boolean) => void
  /** The builds of a step, which begin where the step before has ended. */
  readonly play: (step: number) => PlaybackHandle
  /**
   * Cancels the animations; inline styles stay as they are.
   */
  readonly dispose: () => void
}

const FRAME_MS = 1000 / 60
/** A build of minutes moves slowly enough for fewer. */
const MAX_FRAMES = 600

/** Plays the builds of one drawn slide. It changes nothing but the style of what they move. */
export function createBuildPlayer(
  root: SVGSVGElement,
  entries: readonly BuildEntry[],
  { reducedMotion }: { readonly reducedMotion: boolean }
): BuildPlayer {
  const targets = new Set(entries.flatMap((entry) => entry.targets))
  const measured = new Map<BuildEntry, ReturnType<typeof measureTarget>>()
  const loopStarts = new Map<BuildEntry, number>()
  let running: Animation[] = []

  /** By the last build up to a step that moves the element. */
  const geometryOf = (element: SVGGraphicsElement, step: number): Geometry | undefined => {
    const entry = entries.findLast(
      ({ build, targets: moved }) => build.step <= step && moved.includes(element)
    )
    if (!entry) return undefined
    // All targets of a build are measured together, at first need, and the result is kept for as
    // long as the player lives.
    if (!measured.has(entry)) measured.set(entry, measureTarget(root, entry.targets))
    return measured.get(entry)?.get(element)
  }

  const clear = (): void => {
    // An animation that holds its last frame overrides the inline style, so it has to go before a
    // new style can show.
    for (const animation of running) animation.cancel()
    running = []
  }

  const show = (step: number, looping = !reducedMotion): void => {
    clear()
    const states = buildStates(entries, (build) => build.step <= step)
    for (const [element, state] of states) {
      // Elements at their drawn place and opacity need no measuring.
      const isMoved = isTransformed(state) || state.opacity !== 1
      Object.assign(element.style, styleOf(state, isMoved ? geometryOf(element, step) : undefined))
    }
    if (looping) startLoops(step, states)
  }

  const startLoops = (
    step: number,
    states: ReadonlyMap<SVGGraphicsElement, AnimatedState>
  ): void => {
    const now = Number(document.timeline.currentTime ?? 0)
    for (const entry of entries) {
      const { emphasis, step: begins } = entry.build
      if (emphasis?.repeat !== "indefinite" || begins > step) continue
      const cycleMs = emphasisCycleMs(emphasis)
      if (cycleMs === 0) continue
      const startedAt = loopStarts.get(entry) ?? now
      loopStarts.set(entry, startedAt)
      for (const element of entry.targets) {
        const state = states.get(element) ?? DRAWN
        const animation = animate(
          element,
          geometryOf(element, step),
          cycleMs,
          (timeMs, side) => emphasisAt(state, emphasis, timeMs, side),
          emphasis.behaviours.flatMap(({ delayMs, durationMs }) => [delayMs, delayMs + durationMs]),
          {
            iterations: Number.POSITIVE_INFINITY,
            direction: emphasis.autoReverse ? "alternate" : "normal"
          }
        )
        // Keeps the phase from step to step: a loop that began at 1000 and is made again at 2500
        // goes on at 1500 ms.
        animation.currentTime = now - startedAt
        running.push(animation)
      }
    }
  }

  const play = (step: number): PlaybackHandle => {
    show(step - 1)
    const before = buildStates(entries, (build) => build.step < step)
    const playing = inPlayingOrder(entries.filter(({ build }) => build.step === step))
    // The 0 covers a step without builds, for which Math.max would give -Infinity. A delay of 500
    // ms and a length of 800 make the step 1300 ms long.
    const durationMs = Math.max(
      0,
      ...playing.map(({ build }) => build.delayMs + buildLengthMs(build))
    )
    const typings = new Map(
      playing.map(({ build, targets: typed }) => [
        build,
        build.iterate && build.presetClass === "entrance" ? planTyping(typed, build.iterate) : null
      ])
    )
    const started = [...targets].flatMap((element) => {
      const builds = playing
        .filter((entry) => entry.targets.includes(element))
        .map(({ build }) => build)
      if (builds.length === 0) return []
      const geometry = geometryOf(element, step)
      const playAt = (
        state: AnimatedState,
        build: SlideBuild,
        elapsedMs: number,
        side: Side
      ): AnimatedState => {
        const typed = typings.get(build)?.get(element)
        // At the start itself only the side after counts as begun, so a typed text stays hidden
        // until then. Once the build is over, buildAt gives the whole text without a clip.
        const hasBegun = elapsedMs > 0 || (elapsedMs === 0 && side === "after")
        return typed && hasBegun && elapsedMs < buildLengthMs(build)
          ? { ...state, visible: true, clip: typed(elapsedMs) }
          : buildAt(state, build, elapsedMs, side, geometry)
      }
      // Each build works on the state that the one before it gives at the same moment. One that
      // hasn't begun changes nothing, so a delayed entrance leaves the element as it was.
      const stateAt = (timeMs: number, side: Side): AnimatedState =>
        builds.reduce(
          (state, build) => playAt(state, build, timeMs - build.delayMs, side),
          before.get(element) ?? DRAWN
        )
      return [animate(element, geometry, durationMs, stateAt, boundariesOf(builds))]
    })
    running.push(...started)
    return createPlaybackHandle(started, durationMs)
  }

  return { show, play, dispose: clear }
}

/** Times at which something may jump. */
const boundariesOf = (builds: readonly SlideBuild[]): readonly number[] =>
  builds.flatMap((build) => [build.delayMs, build.delayMs + buildLengthMs(build)])

/** Builds that overlap on one element are one animation: the browser would play only the last of several. */
function animate(
  element: SVGGraphicsElement,
  geometry: Geometry | undefined,
  durationMs: number,
  stateAt: (timeMs: number, side: Side) => AnimatedState,
  boundaries: readonly number[],
  options: KeyframeAnimationOptions = {}
): Animation {
  // A length of 60 seconds gets 600 frames, one each 100 ms, and the browser fills in between.
  const frames = Math.min(Math.ceil(durationMs / FRAME_MS), MAX_FRAMES)
  // The exact times of possible jumps are added, because they may lie between two frames. The set
  // drops doubles, such as the 0 of the first frame.
  const times = new Set([
    0,
    durationMs,
    ...boundaries.filter((time) => time > 0 && time < durationMs),
    ...Array.from({ length: frames }, (_, frame) => (frame * durationMs) / frames)
  ])
  // Each time gives two keyframes with one offset, and the browser jumps from the first to the
  // second. Without a duration they lie at 0 and 1 instead, as 0 / 0 is no offset.
  const keyframes = [...times]
    .toSorted((one, other) => one - other)
    .flatMap((time) =>
      SIDES.map((side) =>
        keyframeOf(
          stateAt(time, side),
          geometry,
          durationMs === 0 ? Number(side === "after") : time / durationMs
        )
      )
    )
  return element.animate(keyframes, { duration: durationMs, fill: "forwards", ...options })
}

/**
 * The order matters: keyframes with equal offsets apply in the order given.
 */
const SIDES = ["before", "after"] as const

const keyframeOf = (
  state: AnimatedState,
  geometry: Geometry | undefined,
  offset: number
): Keyframe => {
  // Each keyframe names all four properties, with a resting value where the style has none, so
  // that nothing from an earlier keyframe carries over.
  const { visibility, opacity, transform } = styleOf(state, geometry)
  return {
    offset,
    visibility: visibility || "inherit",
    opacity: opacity || String(geometry?.opacity ?? 1),
    transform: transform || geometry?.base || "none",
    clipPath: state.clip ? clipPathOf(state.clip) : "none"
  }
}
