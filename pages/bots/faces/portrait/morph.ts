import { clamp, evaluateCurve } from "./maths.ts"
import { MORPH } from "./settings.ts"

/**
 * Another shape comes slice by slice, as in a puzzle: each slice makes half a turn. Where it stands edgewise,
 * nobody sees that its cubes are others from then on.
 */
export interface SliceTurn {
  readonly isNew: boolean
  /** About the vertical axis, in radians. */
  readonly angle: number
}

function getSliceTiming(slice: number, count: number) {
  const { duration, twists, rowDelay } = MORPH
  const twistSeconds = (twists.end - twists.start) * duration
  const delay = Math.min(rowDelay, twistSeconds / count)
  return {
    start: twists.start * duration + slice * delay,
    length: twistSeconds - (count - 1) * delay
  }
}

export function getSliceTurn(slice: number, count: number, elapsed: number): SliceTurn {
  const { start, length } = getSliceTiming(slice, count)
  const part = evaluateCurve(MORPH.curve, clamp((elapsed - start) / length))
  // Neighbours turn against each other.
  const sign = slice % 2 === 0 ? 1 : -1
  const isNew = part >= 0.5
  return { isNew, angle: sign * Math.PI * (isNew ? part - 1 : part) }
}

/** Before the slices turn, the whole figure winds back a little. */
export function getMorphAnticipation(elapsed: number): number {
  const { end, turn, windShare } = MORPH.anticipation
  const part = elapsed / (end * MORPH.duration)
  if (part <= 0 || part >= 1) return 0
  const wound =
    part < windShare
      ? evaluateCurve(MORPH.curve, part / windShare)
      : 1 - evaluateCurve(MORPH.curve, (part - windShare) / (1 - windShare))
  return -turn * wound
}
