/*
 * Checks how numbers go on along a line, and dates by whole months, with null for dates that
 * follow no monthly step.
 */
import { expect, it } from "vitest"
import { continueMonths, continueNumbers } from "./continueSeries.ts"

it.each([
  { when: "small steps", numbers: [1e-7, 2e-7], next: [3e-7, 4e-7] },
  { when: "tenths", numbers: [0.1, 0.2], next: [0.3, 0.4] },
  { when: "half hours", numbers: [8 / 24, 8.5 / 24], next: [0.375, 0.395833333333333] },
  { when: "one number", numbers: [7], next: [8, 9] }
])("goes on with $when", ({ numbers, next }) => {
  expect(continueNumbers(numbers, 2, 1)).toEqual(next)
})

/**
 * The day number of 1 January 1970 where days are counted from 1900.
 */
const FIRST_DAY = 25_569
const toDay = (date: string) => Date.parse(date) / 86_400_000 + FIRST_DAY

// 31 January and 28 February are both last days, so 31 March and 30 April follow. After two 30ths,
// February is cut to 28 but March has its 30 again.
it.each([
  { dates: ["2026-01-01", "2026-02-01"], next: ["2026-03-01", "2026-04-01"] },
  { dates: ["2026-01-31", "2026-02-28"], next: ["2026-03-31", "2026-04-30"] },
  { dates: ["2026-12-30", "2027-01-30"], next: ["2027-02-28", "2027-03-30"] },
  { dates: ["2024-01-01", "2025-01-01"], next: ["2026-01-01", "2027-01-01"] },
  { dates: ["2026-03-15", "2026-02-15"], next: ["2026-01-15", "2025-12-15"] },
  { dates: ["2026-01-01", "2026-01-08"], next: null },
  { dates: ["2026-01-01"], next: null }
])("goes on with the months of $dates", ({ dates, next }) => {
  expect(continueMonths(dates.map(toDay), 2, FIRST_DAY)).toEqual(next && next.map(toDay))
})
