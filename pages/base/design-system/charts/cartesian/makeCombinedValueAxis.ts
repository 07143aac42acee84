/*
 * Makes the value axis for the series on one side of a combined chart. Sides with nothing but
 * percentage stacks get a fixed share axis. Otherwise `findEnds` derives the ends from the rows,
 * and whatever the series fix about their axis goes over that.
 */
import {
  getChartStackBounds,
  getNumericDataBounds,
  stackChartData
} from "../data/stackChartData.ts"
import { chooseTickStep } from "../labels/axisLabels.ts"
import { isFarFromZero, makeDateAxis, makeNumberAxis } from "../labels/plotAxes.ts"
import type { CombinedDrawing } from "./CombinedDrawing.ts"
import type { CombinedChartAxis, CombinedChartSeries } from "./SivoCombinedChart.tsx"

interface Range {
  readonly min: number
  readonly max: number
}

/** For the series on one side. */
export function makeCombinedValueAxis(
  drawing: CombinedDrawing,
  members: readonly CombinedChartSeries[]
) {
  const { theme, locale } = drawing
  if (members.every(({ stacking }) => stacking === "percentage")) {
    return makeShareAxis(drawing, members)
  }
  const { ends, isLeastAboveZero, areDays, scale } = findEnds(drawing, members)
  // An axis for several units has none.
  const [unit, ...others] = new Set(members.map((one) => one.unit))
  // A missing unit counts as one, too: "kg" and "kg" give "kg", but "kg" beside a series without a
  // unit gives none.
  const common = others.length === 0 ? unit : undefined
  // The first series with axis settings decides for its whole side; settings of later ones are not
  // read.
  const fixed = members.find(({ axis }) => axis)?.axis
  const range = { min: fixed?.min ?? ends.min, max: fixed?.max ?? ends.max }
  // Only numbers above 0 have a place on it.
  const isLogarithmic = fixed?.isLogarithmic === true && isLeastAboveZero
  // Fixed ends come last so that they replace whatever the axis makers chose. A logarithmic axis
  // gets no interval, as steps of equal length don't suit it.
  return {
    ...(areDays
      ? makeDateAxis(theme, { ...range, locale })
      : makeNumberAxis(theme, { ...range, locale, unit: common })),
    scale,
    inverse: fixed?.isReversed ?? false,
    ...(isLogarithmic ? { type: "log" } : fixed && { interval: chooseStep(fixed, range) }),
    ...(fixed?.min !== undefined && { min: fixed.min }),
    ...(fixed?.max !== undefined && { max: fixed.max })
  }
}

/** Stacks that are all equally high. */
function makeShareAxis(
  { theme, rows, locale }: CombinedDrawing,
  members: readonly CombinedChartSeries[]
) {
  const keys = members.map(({ key }) => key)
  const segments = stackChartData(rows, keys, "percentage")
  // The lower half appears only if some share is below 0.
  const min = (getChartStackBounds(segments)?.min ?? 0) < 0 ? -100 : 0
  return {
    ...makeNumberAxis(theme, { min, max: 100, locale, unit: "%" }),
    min,
    max: 100,
    interval: 25
  }
}

/** Where the axis ends if nobody has fixed that. */
function findEnds({ rows }: CombinedDrawing, members: readonly CombinedChartSeries[]) {
  const keys = members.map(({ key }) => key)
  const isStacked = members.some(({ stacking }) => stacking)
  const bounds = isStacked
    ? getChartStackBounds(stackChartData(rows, keys, "stacked"))
    : getNumericDataBounds(rows, keys)
  const { min, max } = bounds ?? { min: 0, max: 1 }
  const hasOnlyLines = !isStacked && members.every(({ kind }) => kind === "line")
  const days = getNumericDataBounds(
    rows,
    members.filter(({ areDays }) => areDays).map(({ key }) => key)
  )
  // No day is the first of all.
  const scale = days !== undefined || (hasOnlyLines && isFarFromZero(min, max))
  // Without `scale`, 0 is always part of the axis: values from 20 to 80 give 0 to 80, and -5 to -2
  // give -5 to 0.
  const ends: Range = scale
    ? { min: days?.min ?? min, max }
    : { min: Math.min(0, min), max: Math.max(0, max) }
  // Tests the least value itself, since `ends.min` may already have been pulled down to 0, which
  // would rule out a logarithmic axis for 20 to 80.
  return { ends, isLeastAboveZero: min > 0, areDays: days !== undefined, scale }
}

/** More labels would not fit beside any chart. */
const MAX_STEPS = 25

/** Steps of the library's own choice end anywhere before a fixed end: 60, 90, 100. */
function chooseStep({ min, max, step }: CombinedChartAxis, range: Range): number | undefined {
  const length = range.max - range.min
  // Written as a negation so that NaN ends here as well, along with empty and inverted ranges.
  if (!(length > 0)) return undefined
  // Over a length of 100, a step of 5 makes 20 steps and is kept; a step of 2 would make 50 and is
  // passed over. A step of 0 gives Infinity and is passed over, too.
  if (step !== undefined && length / step <= MAX_STEPS) return step
  return min === undefined && max === undefined ? undefined : chooseTickStep(length)
}
