/** What the curve is drawn into, in pixels. */
export interface LoopFrame {
  readonly width: number
  readonly height: number
  /** Kept free on each side. */
  readonly inset: number
}

export interface LoopPoint {
  readonly x: number
  readonly y: number
}

export const PATH_SAMPLES = 96
/** The angle that is kept free on each side of a crossing: a run there would stand on both lobes. */
export const CROSSING_GAP = 0.3
/** Fewer runs than these keep their distance, and stay on the first lobe. */
const MIN_RUNS = 6
/** Half the height of a lemniscate whose half width is 1. */
const HALF_HEIGHT = Math.SQRT1_2 / 2

/** A lemniscate: its lobes meet in the middle, where the angle is π/2 and 3π/2. */
export function pointOnLoop(angle: number, { width, height, inset }: LoopFrame): LoopPoint {
  const [sin, cos] = [Math.sin(angle), Math.cos(angle)]
  const across = cos / (1 + sin * sin)
  const up = (across * sin) / HALF_HEIGHT
  return {
    x: width / 2 + (width / 2 - inset) * across,
    y: height / 2 - (height / 2 - inset) * up
  }
}

/** The outline as SVG path data. */
export function loopPath(frame: LoopFrame): string {
  const points = Array.from({ length: PATH_SAMPLES }, (_, sample) =>
    pointOnLoop((sample / PATH_SAMPLES) * 2 * Math.PI, frame)
  )
  if (points.length === 0) return ""
  return `${points.map(({ x, y }, place) => `${place === 0 ? "M" : "L"}${x} ${y}`).join("")}Z`
}

/** Where the runs sit, one after the other along both lobes. */
export function runPositions(count: number, frame: LoopFrame): readonly LoopPoint[] {
  const arc = Math.PI - 2 * CROSSING_GAP
  const step = (2 * arc) / Math.max(count, MIN_RUNS)
  return Array.from({ length: Math.max(0, count) }, (_, place) => {
    const distance = step / 2 + place * step
    const angle =
      distance < arc
        ? Math.PI / 2 - CROSSING_GAP - distance
        : (3 * Math.PI) / 2 - CROSSING_GAP - (distance - arc)
    return pointOnLoop(angle, frame)
  })
}
