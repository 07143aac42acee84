/*
 * Checks schedules in three layers: one cron field read into a value, a whole cron line put into
 * words, and the label of a schedule. A made-up translator takes the place of real texts, so the
 * expected strings show which key was chosen and which values it got. Dates are written by
 * date-fns itself, in its default English.
 */
import { format } from "date-fns"
import { expect, it } from "vitest"
import { cronToHumanReadable } from "./cronToHumanReadable.ts"
import { formatScheduleLabel } from "./formatScheduleLabel.ts"
import { parseCronFieldValue } from "./parseCronFieldValue.ts"

/**
 * Allows "0" to "59", as for minutes, which is why "60" is among the texts that read as null.
 */
const field = new Map(Array.from({ length: 60 }, (_, value) => [String(value), value]))

it.each([
  { text: "*", value: { type: "any" } },
  { text: "5", value: { type: "single", value: 5 } },
  { text: "1-5", value: { type: "range", from: 1, to: 5 } },
  { text: "*/15", value: { type: "step", base: { type: "any" }, step: 15 } },
  { text: "1-5/2", value: { type: "step", base: { type: "range", from: 1, to: 5 }, step: 2 } },
  {
    text: "1,3-5",
    value: {
      type: "list",
      values: [
        { type: "single", value: 1 },
        { type: "range", from: 3, to: 5 }
      ]
    }
  },
  ...["", "5-3", "1,,2", "1,2/5", "1/2/3", "*/0", "*/", "60", "1-2-3"].map((text) => ({
    text,
    value: null
  }))
])("reads the field “$text”", ({ text, value }) => {
  expect(parseCronFieldValue(text, field)).toEqual(value)
})

/**
 * Leaves "schedule." out of the key and joins the values behind it: the key "schedule.daily" with
 * 7:05 AM gives "daily | 7:05 AM".
 */
const say = (key: string, values: Readonly<Record<string, string | number>>) =>
  [key.replace("schedule.", ""), ...Object.values(values)].join(" | ")

// Weekdays keep the order in which they were written, so "5,1" gives Friday before Monday, and 7
// counts as Sunday. Null is expected for a stepped minute, for a day of the month together with a
// weekday, for four fields and for a nickname.
it.each([
  { cron: "5 7 * * *", text: "daily | 7:05 AM" },
  { cron: "30 18 * * 5,1", text: "weekly | Friday, Monday | 6:30 PM" },
  { cron: "0 9 * * 1-5", text: "on_weekdays | 9:00 AM" },
  { cron: "0 9 * * 6-7", text: "weekly | Saturday, Sunday | 9:00 AM" },
  { cron: "0 9 31 * *", text: "monthly | day_of_month | 31 | 9:00 AM" },
  { cron: "0 9 1 MAR *", text: "yearly | March | day_of_month | 1 | 9:00 AM" },
  { cron: "*/5 9 * * *", text: null },
  { cron: "0 9 1 * 1", text: null },
  { cron: "0 9 * *", text: null },
  { cron: "@daily", text: null }
])("says “$cron” as people do: $text", ({ cron, text }) => {
  expect(cronToHumanReadable(cron, say, format)).toBe(text)
})

/**
 * Months count from 0, so 3 is April. The parts are local time, which makes the label 9:30 AM in
 * whichever zone the test runs.
 */
const at = new Date(2026, 3, 29, 9, 30).toISOString()

it.each([
  { schedule: { type: "once", at }, label: "Apr 29, 2026, 9:30 AM" },
  { schedule: { type: "recurring", cron: "0 9 * * *" }, label: "daily | 9:00 AM" },
  { schedule: { type: "recurring", cron: "*/7 9 * * *" }, label: "*/7 9 * * *" },
  {
    schedule: { type: "recurring", cron: "0 9 * * *", timeZone: "Antarctica/South_Pole" },
    label: "elsewhere | daily | 9:00 AM | South Pole"
  }
] as const)("says when it happens: $label", ({ schedule, label }) => {
  expect(formatScheduleLabel({ schedule, t: say, format })).toBe(label)
})
