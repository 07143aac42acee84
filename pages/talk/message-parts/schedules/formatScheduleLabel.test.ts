/*
 * Checks the three outcomes of a schedule label: a formatted date, a translated phrase, and the
 * raw cron text.
 */
import { format } from "date-fns"
import { expect, it } from "vitest"
import { formatScheduleLabel } from "./formatScheduleLabel.ts"

/**
 * Months count from 0, so 3 is April. Built from local time and formatted in local time, it reads
 * 9:30 in any time zone.
 */
const at = new Date(2026, 3, 29, 9, 30).toISOString()

it.each([
  { schedule: { type: "once", at }, label: "Apr 29, 2026, 9:30 AM" },
  { schedule: { type: "recurring", cron: "0 9 * * *" }, label: "schedule.daily" },
  { schedule: { type: "recurring", cron: "*/7 9 * * *" }, label: "*/7 9 * * *" }
] as const)("says when it happens: $label", ({ schedule, label }) => {
  // The translator returns its key, so "schedule.daily" shows which phrase was chosen without
  // needing real texts.
  expect(formatScheduleLabel({ schedule, t: (key) => key, format })).toBe(label)
})
