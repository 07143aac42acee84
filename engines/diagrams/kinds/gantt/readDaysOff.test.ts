/*
 * Checks the fast `count` against plain adding up of `isOff`, over lists that mix weekdays,
 * weekends and single dates.
 */
import { expect, it } from "vitest"
import { makeDateReader } from "../../time/readDate.ts"
import { readDaysOff, toDay } from "./readDaysOff.ts"

it.each([
  ["weekends", ""],
  ["weekends, monday 2024-01-03 2024-01-06", "2024-01-07 2024-01-08"],
  ["2024-01-01 2024-01-02 2024-01-03", "tuesday"],
  ["sunday monday tuesday wednesday thursday friday saturday", "2024-01-07"]
])("counts the days off of %j as if it went from day to day", (excludes, includes) => {
  const rules = { excludes, includes, weekend: "saturday" }
  const { isOff, count } = readDaysOff(rules, makeDateReader("YYYY-MM-DD"))
  // Month 11 is December; the 40 days from here take in the dates listed above.
  const first = toDay(new Date(2023, 11, 20))
  let sum = 0
  // Entry 0 covers one day, hence the `index + 1` for the exclusive end below.
  const sums = Array.from({ length: 40 }, (_, index) => (sum += Number(isOff(first + index))))
  expect(sums.map((_, index) => count(first, first + index + 1))).toEqual(sums)
})
