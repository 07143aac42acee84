/*
 * Checks how the file navigation words the time of a change and how it sorts its entries, with the
 * real functions of date-fns and a clock that stands still.
 */
import { format, formatDistanceToNow } from "date-fns"
import { expect, it, onTestFinished, vi } from "vitest"
import { formatFileNavigationUpdatedAt } from "./formatFileNavigationUpdatedAt.ts"
import { sortFileNavigationItems } from "./sortFileNavigationItems.ts"

const now = "2026-06-10T12:00:00.000Z"

// The ages sit on the limits: one minute exactly is no longer "just now", and 604,800,000 ms,
// seven days, is the last age told as a distance.
it.each([
  { age: 59_000, text: "Updated just now" },
  { age: 60_000, text: "Updated 1 minute ago" },
  { age: 604_800_000, text: "Updated 7 days ago" },
  { age: 604_800_001, text: "Updated June 3rd, 2026" },
  { age: -5000, text: "Updated June 10th, 2026" },
  { age: Number.NaN, text: "Unknown" }
])("$age ms ago: $text", ({ age, text }) => {
  vi.useFakeTimers({ now: new Date(now) })
  // Runs also when the expectation fails, so the fake clock does not reach the next test.
  onTestFinished(() => void vi.useRealTimers())
  // toISOString would throw on an invalid date, so NaN stands for a text that does not parse.
  const updatedAt = Number.isNaN(age) ? "soon" : new Date(Date.parse(now) - age).toISOString()
  const written = formatFileNavigationUpdatedAt({
    format,
    formatDistanceToNow,
    justNowLabel: "just now",
    updatedAt,
    updatedAtLabel: (time) => `Updated ${time}`,
    updatedUnknownLabel: "Unknown"
  })
  expect(written).toBe(text)
})

const anItem = (title: string, updatedAt?: string) => ({
  item: null,
  name: title,
  title,
  updatedAt
})

// Weeks 2 and 10 share a date, so their names decide, by number. Week 1 has no time and comes
// last.
it.each([
  { sortBy: "updated_desc", order: ["Week 3", "Week 2", "Week 10", "Week 1"] },
  { sortBy: "name", order: ["Week 1", "Week 2", "Week 3", "Week 10"] }
])("sorts by $sortBy", ({ sortBy, order }) => {
  const items = [
    anItem("Week 10", "2026-01-01"),
    anItem("Week 1"),
    anItem("Week 3", "2026-03-01"),
    anItem("Week 2", "2026-01-01")
  ]
  expect(sortFileNavigationItems(items, sortBy).map(({ title }) => title)).toEqual(order)
})
