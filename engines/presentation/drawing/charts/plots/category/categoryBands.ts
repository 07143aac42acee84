import { formatNumberCode } from "../../../../base/number-formats/formatNumberCode.ts"
import type {
  ChartDates,
  ChartDateStep,
  ChartDateUnit
} from "../../../../reading/charts/ChartModel.ts"
import type { RendererContext } from "../../../fonts/RendererContext.ts"
import type { RendererChart } from "../../../model/RendererChart.ts"
import { LABEL_GAP } from "../../axes/valueAxis.ts"
import { widestLine } from "../../frame/axisTitles.ts"

/** The equal parts of a category axis. On an axis of time, those of dates without a category stay empty. */
export interface CategoryBands {
  readonly count: number
  /** The band of each category. */
  readonly places: readonly number[]
  readonly labels: readonly BandLabel[]
}

export interface BandLabel {
  readonly text: string
  readonly place: number
}

/** One for each category. */
export function plainBands({ categories }: RendererChart): CategoryBands {
  return {
    count: Math.max(1, categories.length),
    places: Array.from(categories.keys()),
    labels: categories.map((text, place) => ({ text, place }))
  }
}

const DAY_MS = 86_400_000
/** At least. */
const DAYS: Readonly<Record<ChartDateUnit, number>> = { days: 1, months: 28, years: 365 }
/** For an axis that doesn't say how far its labels are apart. */
const STEPS: readonly ChartDateStep[] = [
  ...[1, 2, 7, 14].map((count) => ({ count, unit: "days" as const })),
  ...[1, 2, 3, 6].map((count) => ({ count, unit: "months" as const })),
  ...[1, 2, 5, 10, 20, 50, 100, 500, 1000].map((count) => ({ count, unit: "years" as const }))
]
const MOST_LABELS = 200

/** One for each day, month or year between the first date and the last. `width` is the axis's, in pixels. */
export function dateBands(
  chart: RendererChart,
  { days, baseUnit = closestUnit(days), labelStep }: ChartDates,
  width: number,
  context: RendererContext
): CategoryBands {
  const { categoryFormatCode = "yyyy-mm-dd", date1904, text } = chart
  const dayZero = date1904 ? Date.UTC(1904, 0, 1) : Date.UTC(1899, 11, 30)
  const dates = days.map((day) => new Date(dayZero + Math.floor(day) * DAY_MS))
  const numbers = dates.map((date) => bandNumber(date, baseUnit))
  const first = numbers.reduce((least, number) => Math.min(least, number))
  const count = numbers.reduce((most, number) => Math.max(most, number)) - first + 1
  const start = dates[numbers.indexOf(first)]!

  const labelsAt = (step: ChartDateStep): readonly BandLabel[] => {
    const labels: BandLabel[] = []
    while (labels.length <= MOST_LABELS) {
      const date = later(start, labels.length * step.count, step.unit)
      const place = bandNumber(date, baseUnit) - first
      if (place >= count) break
      const day = (date.getTime() - dayZero) / DAY_MS
      labels.push({ text: formatNumberCode(day, categoryFormatCode, date1904) ?? `${day}`, place })
    }
    return labels
  }
  const fits = (labels: readonly BandLabel[]): boolean => {
    const texts = labels.map(({ text }) => text)
    return texts.length * (widestLine(texts, text?.categoryAxis, context) + LABEL_GAP) <= width
  }
  let labels = labelStep ? labelsAt(labelStep) : []
  if (labels.length === 0 || labels.length > MOST_LABELS) {
    const possible = STEPS.filter(({ unit }) => DAYS[unit] >= DAYS[baseUnit])
    const step = possible.find((step) => fits(labelsAt(step)))
    labels = step ? labelsAt(step) : []
  }
  return { count, places: numbers.map((number) => number - first), labels }
}

/** By the two dates that lie closest to each other. */
function closestUnit(days: readonly number[]): ChartDateUnit {
  const sorted = Array.from(new Set(days)).toSorted((one, other) => one - other)
  const distances = sorted.slice(1).map((day, index) => day - sorted[index]!)
  const closest = distances.reduce((least, distance) => Math.min(least, distance), Infinity)
  return closest >= DAYS.years ? "years" : closest >= DAYS.months ? "months" : "days"
}

/** Grows by one from band to band. */
function bandNumber(date: Date, unit: ChartDateUnit): number {
  if (unit === "days") return Math.floor(date.getTime() / DAY_MS)
  const year = date.getUTCFullYear()
  return unit === "years" ? year : year * 12 + date.getUTCMonth()
}

function later(date: Date, count: number, unit: ChartDateUnit): Date {
  if (unit === "days") return new Date(date.getTime() + count * DAY_MS)
  const year = date.getUTCFullYear()
  const month = date.getUTCMonth() + (unit === "years" ? 12 * count : count)
  // After 31 January comes the last day of February.
  const lastDay = new Date(Date.UTC(year, month + 1, 0)).getUTCDate()
  return new Date(Date.UTC(year, month, Math.min(date.getUTCDate(), lastDay)))
}
