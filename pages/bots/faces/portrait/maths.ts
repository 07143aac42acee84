/**
 * Gives the portrait's animations their numbers: blends, eased curves, values between timed keys,
 * springs and repeatable noise. Nothing is kept between calls; a spring's state belongs to the
 * caller, and stepSpring changes it in place. A curve is read in two stages: first the Bézier
 * parameter that belongs to x is searched for, then y is worked out from it. Curves and keys must
 * be in rising order and not empty, as neither is checked.
 */
export interface Point {
  x: number
  y: number
  z: number
}

export const clamp = (value: number, min = 0, max = 1): number =>
  Math.min(Math.max(value, min), max)

/**
 * Not limited: a part of 1.5 from 2 to 4 gives 5.
 */
export const lerp = (from: number, to: number, part: number): number => from + (to - from) * part

/**
 * Holds 0 before the start and 1 after the end. A quarter of the way gives 0.0625 * 2.5, about
 * 0.16.
 */
export function smoothstep(value: number, start: number, end: number): number {
  const part = clamp((value - start) / (end - start))
  return part * part * (3 - 2 * part)
}

const smootherstep = (part: number): number => part ** 3 * (part * (part * 6 - 15) + 10)

/** Shoots past its end, and comes back. */
export function easeOutBack(part: number, overshoot: number): number {
  // Runs from -1 to 0. With an overshoot of 1.7, half the time already gives 1 - 0.3375 + 0.425,
  // about 1.09.
  const rest = part - 1
  return 1 + (overshoot + 1) * rest ** 3 + overshoot * rest ** 2
}

interface CurvePoint {
  readonly x: number
  readonly y: number
  /** Offsets of the Bézier's handles. */
  readonly in: readonly [number, number]
  readonly out: readonly [number, number]
}

/** Goes from x = 0 to x = 1. */
export type Curve = readonly CurvePoint[]

/** Begins and ends softly, as far as `softness` says: from 0 for a straight line to 1. */
export const softCurve = (softness: number): Curve => [
  { x: 0, y: 0, in: [0, 0], out: [softness * 0.6, 0] },
  { x: 1, y: 1, in: [softness * -0.6, 0], out: [0, 0] }
]

const bezier = (from: number, out: number, back: number, to: number, t: number): number => {
  const rest = 1 - t
  return rest ** 3 * from + 3 * rest ** 2 * t * out + 3 * rest * t ** 2 * back + t ** 3 * to
}

/**
 * The derivative of bezier by t, which Newton's method below divides by.
 */
const slope = (from: number, out: number, back: number, to: number, t: number): number =>
  3 * (1 - t) ** 2 * (out - from) + 6 * (1 - t) * t * (back - out) + 3 * t ** 2 * (to - back)

/**
 * For softCurve(1) at 0.5, the first guess t = 0.5 already gives x = 0.5, and y is 0.5 too.
 */
export function evaluateCurve(curve: Curve, x: number): number {
  const first = curve[0]!
  const last = curve.at(-1)!
  if (x <= 0) return first.y
  if (x >= 1) return last.y
  // At least 1, so that there is a point before it. An x right on a point belongs to the stretch
  // that ends there.
  const place = Math.max(
    1,
    curve.findIndex((point) => point.x >= x)
  )
  const from = curve[place - 1]!
  const to = curve[place]!
  const xs = [from.x, from.x + from.out[0], to.x + to.in[0], to.x] as const
  // Guesses that x runs evenly with t. The 1 prevents a division by zero where two points share an
  // x.
  let t = clamp((x - from.x) / (to.x - from.x || 1))
  let isFound = false
  for (let step = 0; step < 8 && !isFound; step++) {
    const error = bezier(...xs, t) - x
    isFound = Math.abs(error) < 1e-7
    const steepness = slope(...xs, t)
    // On a nearly flat stretch the division would throw t far off, so halving takes over.
    if (isFound || Math.abs(steepness) < 1e-6) break
    t = clamp(t - error / steepness)
  }
  if (!isFound) t = halve((part) => bezier(...xs, part), x, 40)
  return bezier(from.y, from.y + from.out[1], to.y + to.in[1], to.y, t)
}

/** Where a rising function gives the value. */
function halve(rise: (t: number) => number, value: number, steps: number): number {
  // Needs a function that rises from 0 to 1, or the half thrown away could hold the answer.
  let low = 0
  let high = 1
  for (let step = 0; step < steps; step++) {
    const middle = (low + high) / 2
    if (Math.abs(rise(middle) - value) < 1e-7) return middle
    if (rise(middle) < value) low = middle
    else high = middle
  }
  return (low + high) / 2
}

/** By times, the values between which is blended. */
export type Keys = readonly (readonly [time: number, value: number])[]

export function sampleKeys(keys: Keys, time: number): number {
  // Strictly later, so the two times around it differ and the division below is never by zero.
  // Outside the keys the nearest end value holds.
  const next = keys.findIndex(([at]) => at > time)
  if (next === -1) return keys.at(-1)![1]
  if (next === 0) return keys[0]![1]
  const [start, from] = keys[next - 1]!
  const [end, to] = keys[next]!
  return lerp(from, to, smootherstep((time - start) / (end - start)))
}

export interface Spring {
  value: number
  velocity: number
}

const SPRING_STEP_SECONDS = 1 / 120
/** After a frame that came late, a spring goes on as if little time had passed. */
const MAX_SPRING_SECONDS = 0.1

export function stepSpring(
  spring: Spring,
  target: number,
  frequency: number,
  seconds: number,
  damping = 1
): void {
  // Counts steps from the full time but shares out at most 0.1 seconds: 0.5 seconds become 60
  // steps of 1/600. Zero seconds still make one step, which changes nothing.
  const steps = Math.max(1, Math.ceil(seconds / SPRING_STEP_SECONDS))
  const step = Math.min(seconds, MAX_SPRING_SECONDS) / steps
  for (let count = 0; count < steps; count++) {
    const pull = frequency ** 2 * (target - spring.value)
    // Velocity comes first and the value uses the new one, which keeps the spring steadier than
    // the other order.
    spring.velocity += (pull - 2 * damping * frequency * spring.velocity) * step
    spring.value += spring.velocity * step
  }
}

/** The same for the same cube and salt, from 0 to 1. */
export function noise({ x, y, z }: Readonly<Point>, salt: number): number {
  // Doubling makes whole numbers of coordinates that lie on halves, as Math.imul drops fractions:
  // 6 and 6.5 would otherwise fall together.
  let hash = Math.imul(x * 2 + 31, 0x9e3779b1) ^ Math.imul(y * 2 + 67, 0x85ebca6b)
  hash ^= Math.imul(z * 2 + 13, 0xc2b2ae35) ^ Math.imul(salt + 1, 0x27d4eb2f)
  hash = Math.imul(hash ^ (hash >>> 15), 0x2c1b3c6d)
  // The shift by 0 makes the hash unsigned, so the result is at least 0 and stays below 1.
  return ((hash ^ (hash >>> 12)) >>> 0) / 2 ** 32
}
