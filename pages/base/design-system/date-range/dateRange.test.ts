/*
 * Checks the pure date rules behind the pickers: building a range from days and times, the order
 * of presses, the bounds, reading typed text, and keeping a preset chosen. A fixed "now" is passed
 * in wherever one is needed, so no clock has to be stopped. Most cases are tables, in which each
 * row is a test of its own.
 */
import { expect, it } from "vitest"
import {
  buildTodayInclusiveCalendarSelection,
  formatDateTimeInput,
  getNextSelectedDateRange,
  isFromTimeAfterToTime,
  parseDateTimeInput
} from "./calendarSelection.ts"
import {
  DAY_IN_MS,
  getDateTimeRangeValidationError,
  isDateRangePresetSelected
} from "./dateRange.ts"

/**
 * A date with a time but no zone is read as local time, which date-fns works in as well, so the
 * expected values do not depend on the machine's zone. A date alone would be read as UTC, hence
 * the "T00:00" in the rows.
 */
const at = (text: string) => new Date(`2026-${text}`)
const now = at("06-10T15:30:20")

// An end of 23:59 is stretched to the last millisecond of a past day, but cut to now for today.
// With 18:00 to 17:00 today, the end is cut to 15:30:20 and the start, still to come, falls back
// to midnight. On a past day the reversed times stay as they are.
it.each([
  { what: "two days", days: ["06-08", "06-09"], range: ["06-08T00:00", "06-09T23:59:59.999"] },
  { what: "up to today", days: ["06-08", "06-10"], range: ["06-08T00:00", "06-10T15:30:20"] },
  { what: "today", days: ["06-10", "06-10"], range: ["06-10T00:00", "06-10T15:30:20"] },
  {
    what: "today from a time to come",
    days: ["06-10", "06-10"],
    times: ["18:00", "17:00"],
    range: ["06-10T00:00", "06-10T15:30:20"]
  },
  {
    what: "a day that ends before it begins",
    days: ["06-08", "06-08"],
    times: ["18:00", "17:00"],
    range: ["06-08T18:00", "06-08T17:00"]
  }
])("a calendar selection of $what", ({ days, times = ["00:00", "23:59"], range }) => {
  const [first, last] = days.map((day) => at(`${day}T00:00`))
  const built = buildTodayInclusiveCalendarSelection(first!, last!, times[0]!, times[1]!, now)
  expect([built.from, built.to]).toEqual(range.map(at))
  const isReversed = isFromTimeAfterToTime({ from: first, to: last }, times[0]!, times[1]!)
  // Times of two digits each can be compared as text. The rows with reversed times all have a
  // single day, the only case in which the function looks at the times.
  expect(isReversed).toBe(times[0]! > times[1]!)
})

it("begins a range, ends it on either side, and begins anew", () => {
  const press = (previous: object | undefined, day: string) =>
    getNextSelectedDateRange({
      previous,
      pressedDay: at(`${day}T00:00`),
      fromTime: "08:00",
      toTime: "09:00",
      currentDate: now
    })
  const begun = press(undefined, "06-05")
  expect(begun).toEqual({ from: at("06-05T08:00") })
  // The second press lies before the first, so the days change places. Times go with the side and
  // not with the press: the 2nd gets 08:00 and the 5th gets 09:00.
  const whole = press(begun, "06-02")
  expect(whole).toEqual({ from: at("06-02T08:00"), to: at("06-05T09:00") })
  expect(press(whole, "06-04")).toEqual({ from: at("06-04T08:00") })
})

const from = at("06-01T00:00")
const after = (ms: number) => new Date(from.getTime() + ms)

// Bounds are checked before the length, so 70 days that also pass the last day give "outOfBounds".
it.each([
  { what: "no range", range: undefined, error: { type: "invalid" } },
  { what: "no time between", range: { from, to: from }, error: { type: "invalid" } },
  { what: "the longest", range: { from, to: after(7 * DAY_IN_MS) }, error: null },
  {
    what: "a millisecond more",
    range: { from, to: after(7 * DAY_IN_MS + 1) },
    error: { type: "maxRangeExceeded", maxRangeDays: 7 }
  },
  {
    what: "too long and too late",
    range: { from, to: after(70 * DAY_IN_MS) },
    error: { type: "outOfBounds" }
  },
  {
    what: "a start too early",
    range: { from: after(-1), to: after(1) },
    error: { type: "outOfBounds" }
  }
])("a range with $what", ({ range, error }) => {
  // Bounds count as whole days: a minimum at noon still admits midnight of 1 June, but not the
  // millisecond before it.
  const bounds = { minDate: at("06-01T12:00"), maxDate: now, maxRangeDays: 7 }
  expect(getDateTimeRangeValidationError({ dateTimeRange: range, ...bounds })).toEqual(error)
})

it.each([
  { text: " 2026-02-28 ", date: "2026-02-28 00:00" },
  { text: "2026-2-3 7:05", date: "2026-02-03 07:05" },
  { text: "2026-02-30", date: "" },
  { text: "202-02-03", date: "" },
  { text: "2026-02-03 25:00", date: "" }
])("reads $text", ({ text, date }) => {
  // Refused text gives null and so an empty string. "202-02-03" fails the pattern, while 30
  // February and 25:00 pass it and fail as dates.
  expect(formatDateTimeInput(parseDateTimeInput(text, now) ?? undefined)).toBe(date)
})

// The preset now gives a range one millisecond later than the chosen one, so only the remembered
// range can match. Another end, or another label, loses that match.
it("keeps a preset chosen while time goes on", () => {
  const chosen = { from, to: after(5) }
  const selection = {
    currentFrom: chosen.from,
    currentTo: chosen.to,
    currentPresetRange: { from: after(1), to: after(6) },
    presetLabel: "Last 2 days",
    selectedPresetLabel: "Last 2 days",
    selectedPresetRange: chosen
  }
  expect(isDateRangePresetSelected(selection)).toBe(true)
  expect(isDateRangePresetSelected({ ...selection, currentTo: after(4) })).toBe(false)
  expect(isDateRangePresetSelected({ ...selection, presetLabel: "Last 3 days" })).toBe(false)
})
