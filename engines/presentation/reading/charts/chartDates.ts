/*
 * Reads the categories of a date axis as day numbers, together with the axis's base unit and label
 * step. It is all or nothing: one category that is no valid day makes the whole result undefined.
 */
import { withoutUndefined, type XmlNode } from "../../../office-files/index.ts"
import type { ChartDates, ChartDateUnit } from "./ChartModel.ts"
import { childNumber, childVal } from "./chartNumbers.ts"

const UNITS: readonly ChartDateUnit[] = ["days", "months", "years"]
/** 31 December 9999. */
const LAST_DAY = 2_958_465

/** The dates of an axis of time; nothing when one of its categories is none. */
export function parseChartDates(
  dateAxis: XmlNode | undefined,
  categories: readonly string[]
): ChartDates | undefined {
  if (dateAxis === undefined || categories.length === 0) return undefined
  // Number("") is 0, which would pass as a day, so blanks become -1 and fail the check. Other text
  // becomes NaN and fails too.
  const days = categories.map((category) => (category.trim() === "" ? -1 : Number(category)))
  if (!days.every((day) => day >= 0 && day <= LAST_DAY)) return undefined
  const unit = (name: string) => UNITS.find((unit) => unit === childVal(dateAxis, name))
  // A step of 2.7 becomes 2, and one below 1 gives no step.
  const majorUnit = childNumber(dateAxis, "majorUnit")
  return withoutUndefined({
    days,
    baseUnit: unit("baseTimeUnit"),
    labelStep:
      majorUnit !== undefined && majorUnit >= 1
        ? { count: Math.floor(majorUnit), unit: unit("majorTimeUnit") ?? "days" }
        : undefined
  })
}
