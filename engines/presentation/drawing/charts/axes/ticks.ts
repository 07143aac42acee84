export interface ValueDomain {
  readonly min: number
  readonly max: number
}

/** No axis shows more. */
const MOST_TICKS = 200

/** Holds zero, unless the values lie close together and far from it. */
export function autoZeroValueDomain(values: readonly number[]): ValueDomain {
  if (values.length === 0) return { min: 0, max: 0 }
  let min = Infinity
  let max = -Infinity
  for (const value of values) {
    min = Math.min(min, value)
    max = Math.max(max, value)
  }
  const isClose = (min > 0 && max - min <= max / 6) || (max < 0 && max - min <= -min / 6)
  return isClose ? { min, max } : { min: Math.min(min, 0), max: Math.max(max, 0) }
}

/** Round values that hold the whole range. */
export function computeNiceTicks(
  minVal: number,
  maxVal: number,
  targetCount: number = 5
): readonly number[] {
  const range = maxVal - minVal
  if (range === 0) return [minVal]
  const rough = range / targetCount
  const magnitude = 10 ** Math.floor(Math.log10(rough))
  const residual = rough / magnitude
  const step = magnitude * (residual <= 1.5 ? 1 : residual <= 3 ? 2 : residual <= 7 ? 5 : 10)
  return ticksBetween(Math.floor(minVal / step), Math.ceil(maxVal / step), step)
}

/** From one multiple of the step to another. None when they are no numbers, or too many. */
export function ticksBetween(first: number, last: number, step: number): readonly number[] {
  const count = last - first
  if (!(step > 0 && count >= 0 && count <= MOST_TICKS)) return []
  const ticks = new Set<number>()
  for (let at = 0; at <= count; at++) {
    const tick = roundTick((first + at) * step, step)
    if (Number.isFinite(tick)) ticks.add(tick)
  }
  return [...ticks]
}

/** 0.1 + 0.2 is to read 0.3. */
function roundTick(value: number, step: number): number {
  const decimals = Math.max(10, 2 - Math.floor(Math.log10(step)))
  const scale = 10 ** decimals
  const rounded = Math.round(value * scale) / scale
  return Number.isFinite(rounded) ? rounded : value
}
