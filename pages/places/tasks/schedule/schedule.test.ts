/*
 * Covers the logic of schedule editing without rendering any component: cron conversion, change of
 * mode, the search for schedules that never run, and the reading of typed text and single digits.
 * Each cron row is checked in both directions, so it fails if either side drifts from the other.
 */
import { expect, it } from "vitest"
import { changeScheduleMode } from "./changeScheduleMode.ts"
import { taskFormScheduleToServiceSchedule, taskScheduleToFormSchedule } from "./convertSchedule.ts"
import { findScheduleProblem } from "./findScheduleProblem.ts"
import { daysInMonth, DEFAULT_SCHEDULE, type FormSchedule } from "./FormSchedule.ts"
import { buildTimeAfterDigitInput } from "./time/digitInput.ts"
import { parseTypedTime } from "./time/typedTime.ts"

/**
 * Passed explicitly, so these expectations do not depend on the zone of the machine that runs
 * them.
 */
const timeZone = "Europe/Oslo"

it.each([
  { cron: "5 7 * * *", form: { mode: "daily", time: "07:05", timeZone } },
  { cron: "30 18 * * 1,5", form: { mode: "weekly", time: "18:30", daysOfWeek: [1, 5], timeZone } },
  { cron: "0 9 * * 3", form: { mode: "weekly", time: "09:00", daysOfWeek: [3], timeZone } },
  { cron: "0 9 31 * *", form: { mode: "monthly", time: "09:00", dayOfMonth: 31, timeZone } },
  {
    cron: "0 9 29 2 *",
    form: { mode: "yearly", time: "09:00", dayOfMonth: 29, month: 2, timeZone }
  }
] as const)("writes and reads “$cron” with its clock", ({ cron, form }) => {
  const schedule = { type: "recurring", cron, timeZone } as const
  expect(taskFormScheduleToServiceSchedule(form)).toEqual(schedule)
  expect(taskScheduleToFormSchedule(schedule)).toEqual(form)
})

it("takes the user's clock for a new rule, and the default for one that has no form", () => {
  const { timeZone: own } = Intl.DateTimeFormat().resolvedOptions()
  // The default schedule names no zone, so the conversion has to fill in that of the machine.
  expect(taskFormScheduleToServiceSchedule(DEFAULT_SCHEDULE)).toMatchObject({ timeZone: own })
  const odd = { type: "recurring", cron: "*/5 9 * * *" } as const
  // `toBe` asks for the very same object and not merely an equal one.
  expect(taskScheduleToFormSchedule(odd)).toBe(DEFAULT_SCHEDULE)
})

/**
 * The row "passed today" has exactly this moment, and "later" is one minute after it, which pins
 * down the boundary.
 */
const now = Date.parse("2026-05-04T09:30:00Z")

it.each([
  { when: "no day", schedule: { mode: "once", at: "" }, type: "no_day" },
  { when: "passed today", schedule: { mode: "once", at: "2026-05-04T09:30:00Z" }, type: "past" },
  { when: "later", schedule: { mode: "once", at: "2026-05-04T09:31:00Z" }, type: undefined },
  {
    when: "a week without a day",
    schedule: { mode: "weekly", time: "09:00", daysOfWeek: [] },
    type: "no_weekday"
  }
] as const)("finds what would never run: $when", ({ schedule, type }) => {
  // A schedule without a problem gives null, which `?.` turns into the undefined of its row.
  expect(findScheduleProblem(schedule, now)?.type).toBe(type)
})

it("keeps the time and its clock in another rhythm", () => {
  const daily: FormSchedule = { mode: "daily", time: "06:45", timeZone }
  // Months count from zero, so this is 6 May 2026, a Wednesday: hence the weekday 3 below.
  const today = new Date(2026, 4, 6)
  // The offered "09:00" must lose to the 06:45 that the daily schedule already has.
  const weekly = changeScheduleMode(daily, { mode: "weekly", time: "09:00", today })
  expect(weekly).toEqual({ mode: "weekly", time: "06:45", timeZone, daysOfWeek: [3] })
  const once = changeScheduleMode(weekly, { mode: "once", time: "09:00", today })
  // The single run has dropped both time and zone, so 06:45 now comes from the argument, the zone
  // is gone, and day 6 comes from `today`.
  expect(changeScheduleMode(once, { mode: "monthly", time: "06:45", today })).toEqual({
    mode: "monthly",
    time: "06:45",
    dayOfMonth: 6
  })
  // February counts 29 days, since the month is given without a year.
  expect([2, 4, 12].map(daysInMonth)).toEqual([29, 30, 31])
  const lastDay: FormSchedule = { mode: "monthly", time: "06:45", dayOfMonth: 31 }
  const june = { mode: "yearly", time: "09:00", today: new Date(2026, 5, 6) } as const
  // Day 31 is carried over from the monthly schedule and then cut to the 30 days of June.
  expect(changeScheduleMode(lastDay, june)).toMatchObject({ dayOfMonth: 30, month: 6 })
})

// Without a colon the last two digits are the minutes, so "930" is 9 and 30. A lone hour counts
// only with a half of the day: "9" is refused, but "7 p. m." is read.
it.each([
  ["09:30", "09:30"],
  [" 930 ", "09:30"],
  ["1230", "12:30"],
  ["12:5", "12:05"],
  ["25:00", null],
  ["1260", null],
  ["9", null],
  ["7:30 pm", "19:30"],
  ["7 p. m.", "19:00"],
  ["12:15 AM", "00:15"],
  ["25 pm", null],
  ["noon", null]
])("reads “%s” as a time", (text, time) => {
  expect(parseTypedTime(text)).toBe(time)
})

// `start` and `end` are text positions, with the colon at 2, while `next` counts digits from 0 to
// 3. Where `end` is left out it equals `start`, which is a cursor without a selection.
it.each([
  { when: "a whole hour", time: "12:30", digit: "9", start: 0, becomes: "09:30", next: 2 },
  { when: "two over 15", time: "15:00", digit: "2", start: 0, becomes: "20:00", next: 1 },
  { when: "no hour 24", time: "20:00", digit: "4", start: 1, becomes: null },
  { when: "no minute 70", time: "20:00", digit: "7", start: 3, becomes: null },
  { when: "after the colon", time: "20:00", digit: "4", start: 2, becomes: "20:40", next: 3 },
  { when: "all selected", time: "09:45", digit: "1", start: 0, end: 5, becomes: "10:00", next: 1 },
  { when: "at the end", time: "09:45", digit: "1", start: 5, becomes: "09:41", next: 3 }
])("takes a typed digit: $when", ({ time, digit, start, end = start, becomes, next }) => {
  const typed = buildTimeAfterDigitInput({ digit, start, end, selectedTime: time })
  // For a refused digit `becomes` is null, and so is the expected result.
  expect(typed).toEqual(becomes && { time: becomes, nextDigitIndex: next })
})
