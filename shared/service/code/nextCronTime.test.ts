/*
 * Checks the search for a rule's next time against one fixed moment, so that results don't depend
 * on the day of the run.
 */
import { expect, it } from "vitest"
import { nextCronTime } from "./nextCronTime.ts"

/**
 * Text without an offset is read in the machine's own zone, as the search reckons, so the rows
 * hold in any zone.
 */
const local = (text: string) => new Date(text).getTime()

// A Thursday.
const now = local("2026-12-31T10:15:30")

it.each([
  { rule: "* * * * *", next: "2026-12-31T10:16" },
  { rule: "15 10 * * *", next: "2027-01-01T10:15" },
  { rule: "*/20 8-9 * * *", next: "2027-01-01T08:00" },
  { rule: "5,50 10 * * 1-5", next: "2026-12-31T10:50" },
  { rule: "0 9 * * 7", next: "2027-01-03T09:00" },
  { rule: "0 9 29 2 *", next: "2028-02-29T09:00" },
  { rule: "0 9 15 * 1", next: "2027-01-04T09:00" }
])("$rule comes next at $next", ({ rule, next }) => {
  expect(nextCronTime(rule, now)).toBe(local(next))
})

// All but "0 0 31 2 *" fail while being read; that one runs through every day up to the limit.
it.each(["", "* * * *", "60 * * * *", "*/0 * * * *", "5-1 * * * *", "0 0 31 2 *", "a * * * *"])(
  "finds no time for %j",
  (rule) => expect(nextCronTime(rule, now)).toBeUndefined()
)
