import { useCallback, useMemo } from "react"
import { useUiLocale } from "../../texts/useUiLocale.ts"
import { isFiniteNumber, readName, type ChartRow } from "../data/ChartRow.ts"
import type { ChartStacking } from "../data/stackChartData.ts"
import { createValueWriter, formatChartTooltipValue } from "../labels/chartValues.ts"
import { createDayWriter } from "../labels/chooseDateParts.ts"
import { ChartFigure } from "../renderer/ChartFigure.tsx"
import type { ChartDrawing } from "../renderer/ChartRenderer.tsx"
import { makeCombinedOption } from "./makeCombinedOption.ts"

/** What is fixed of an axis. The rest follows from the values. */
export interface CombinedChartAxis {
  readonly min?: number | undefined
  readonly max?: number | undefined
  /** Between two labels. */
  readonly step?: number | undefined
  readonly isLogarithmic?: boolean | undefined
  /** The largest values come first. */
  readonly isReversed?: boolean | undefined
}

export interface CombinedChartSeries {
  /** Its name, and the key of its values. */
  readonly key: string
  readonly kind: "bar" | "line" | "area"
  /** Upon those of its kind that stand on each other, too. */
  readonly stacking?: ChartStacking | undefined
  /** Its values have the axis on the other side. */
  readonly isOnSecondAxis?: boolean | undefined
  /** The same for all series on one side. */
  readonly axis?: CombinedChartAxis | undefined
  /** Such as "%", "kg" or "EUR". */
  readonly unit?: string | undefined
  /** Its values are days since 1970. */
  readonly areDays?: boolean | undefined
  /** Of bars, around them. */
  readonly outline?: string | undefined
  /** Without it, a line's dots are all that is seen of it. */
  readonly isJoined?: boolean | undefined
  /** A line has a dot at each value. */
  readonly hasMarks?: boolean | undefined
  /** A line has no corners. */
  readonly isSmooth?: boolean | undefined
  /** Of rows that have a colour of their own, by index. */
  readonly pointColors?: ReadonlyMap<number, string> | undefined
}

/** What the axes measure, in words. */
export interface ChartAxisNames {
  readonly categories?: string | undefined
  readonly values?: string | undefined
  readonly secondValues?: string | undefined
}

export interface SivoCombinedChartProps {
  /** Drawn as they are: two with one name are two. */
  readonly data: readonly ChartRow[]
  /** The key of the rows' names. */
  readonly xAxis: string
  /** The day of each row, in their order, for an axis on which distances mean time. */
  readonly days?: readonly number[] | undefined
  readonly series: readonly CombinedChartSeries[]
  readonly axisNames?: ChartAxisNames | undefined
  /** Names stand at the side, and bars lie. */
  readonly isLying?: boolean | undefined
  /** The names begin at the other end. */
  readonly isReversed?: boolean | undefined
  /** What lines do where a value is missing: they have a gap, fall to 0, or go on to the next one. */
  readonly gaps?: "gap" | "zero" | "joined" | undefined
  readonly title?: string | undefined
  readonly className?: string | undefined
}

const NO_NAMES: ChartAxisNames = {}

/** Bars, lines and areas over the same names. */
export function SivoCombinedChart({
  data,
  xAxis,
  days,
  series,
  axisNames = NO_NAMES,
  isLying = false,
  isReversed = false,
  gaps = "gap",
  title,
  className
}: SivoCombinedChartProps) {
  const locale = useUiLocale()
  const names = useMemo(() => data.map((row) => readName(row, xAxis)), [data, xAxis])
  const keys = useMemo(() => series.map(({ key }) => key), [series])
  const describe = useMemo(() => {
    const writers = series.map(({ key, unit, areDays }) =>
      areDays
        ? createDayWriter(locale)
        : createValueWriter(() => data.map((row) => row[key]).filter(isFiniteNumber), {
            locale,
            unit
          })
    )
    return (row: number, at: number) => {
      const value = data[row]?.[keys[at]!]
      if (!isFiniteNumber(value)) return undefined
      const written = writers[at]!(value)
      if (series[at]!.stacking !== "percentage") return written
      const members = series.filter(({ stacking }) => stacking === "percentage")
      const whole = members.reduce((sum, { key }) => {
        const part = data[row]?.[key]
        return isFiniteNumber(part) ? sum + Math.abs(part) : sum
      }, 0)
      const share = whole === 0 ? 0 : (100 * value) / whole
      const format = { locale, maximumFractionDigits: 1, unit: "%" }
      return `${written} (${formatChartTooltipValue(share, format)})`
    }
  }, [data, keys, locale, series])
  const makeOption = useCallback(
    ({ theme, width }: ChartDrawing) =>
      makeCombinedOption({
        theme,
        width,
        rows: data,
        names,
        days,
        series,
        axisNames,
        isLying,
        isReversed,
        gaps,
        locale,
        describe
      }),
    [data, names, days, series, axisNames, isLying, isReversed, gaps, locale, describe]
  )
  return (
    <ChartFigure
      title={title}
      className={className}
      legend={keys}
      hasData={data.some((row) => keys.some((key) => isFiniteNumber(row[key])))}
      table={{
        head: ["", ...keys],
        getRows: () =>
          names.map((name, row) => [name].concat(keys.map((_, at) => describe(row, at) ?? "–")))
      }}
      makeOption={makeOption}
      navigation={useMemo(
        () => ({
          rowCount: names.length,
          seriesCount: keys.length,
          describe: (row: number, at: number) =>
            [names[row], keys[at], describe(row, at) ?? "–"].join(", ")
        }),
        [names, keys, describe]
      )}
    />
  )
}
