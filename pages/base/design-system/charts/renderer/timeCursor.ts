/** A time that several charts point at together. */
export interface ChartTimeCursor {
  /** One for each row; none where a row has no time. */
  readonly timestamps: readonly (number | undefined)[]
  readonly timestamp: number | undefined
  /** Whether the charts that follow open their tooltip there. */
  readonly showTooltip: boolean
  readonly axis?: "time" | "category"
}

export interface SynchronizedTooltipCursor {
  /** The side of the cursor on which the tooltip opens. */
  readonly side: "right" | "left"
  /** The time or, on a category axis, the index of the row. */
  readonly axisValue: number | undefined
}

export const DEFAULT_BUCKET_MS = 60_000

type Timestamps = ChartTimeCursor["timestamps"]

const isTime = (time: number | undefined): time is number => time !== undefined

/** The row closest to a time; the first of equally close ones. */
export function findNearestTimestampIndex(
  timestamps: Timestamps,
  time: number
): number | undefined {
  let nearest: number | undefined
  let least = Number.POSITIVE_INFINITY
  for (const [index, timestamp] of timestamps.entries()) {
    const distance = timestamp === undefined ? Number.NaN : Math.abs(timestamp - time)
    if (distance >= least || Number.isNaN(distance)) continue
    least = distance
    nearest = index
  }
  return nearest
}

/** How long a row lasts: the shortest time between two of them. */
export function getBucketSize(timestamps: Timestamps): number {
  const sorted = timestamps.filter(isTime).toSorted((a, b) => a - b)
  const steps = sorted.slice(1).map((time, index) => time - sorted[index]!)
  const least = steps.reduce(
    (size, step) => (step > 0 && step < size ? step : size),
    Number.POSITIVE_INFINITY
  )
  return Number.isFinite(least) ? least : DEFAULT_BUCKET_MS
}

/** The row that a time lies in. The last one lasts as long as the others. */
export function findCoveringTimestampIndex(
  timestamps: Timestamps,
  time: number
): number | undefined {
  const known = timestamps.filter(isTime)
  if (known.length === 0) return undefined
  const first = known.reduce((a, b) => Math.min(a, b))
  const last = known.reduce((a, b) => Math.max(a, b))
  if (time < first || time >= last + getBucketSize(timestamps)) return undefined
  const covering = known.reduce(
    (best, entry) => (entry <= time ? Math.max(best, entry) : best),
    first
  )
  return timestamps.indexOf(covering)
}

/** The tooltip opens towards the middle of the chart. */
export function getSynchronizedTooltipCursor(
  { timestamps, axis = "time" }: Pick<ChartTimeCursor, "timestamps" | "axis">,
  index: number | undefined
): SynchronizedTooltipCursor {
  if (axis === "category") {
    const isEarly = index === undefined || index < (timestamps.length - 1) / 2
    return { side: isEarly ? "right" : "left", axisValue: index }
  }
  const axisValue = index === undefined ? undefined : timestamps[index]
  const first = timestamps.find(isTime)
  const last = timestamps.findLast(isTime)
  if (axisValue === undefined || first === undefined || last === undefined) {
    return { side: "right", axisValue }
  }
  return { side: axisValue < first + (last - first) / 2 ? "right" : "left", axisValue }
}
