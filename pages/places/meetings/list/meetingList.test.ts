/*
 * Checks the plain functions behind the list without drawing a page: the grouping by day, the
 * choice of a status label and the wording of times.
 */
import { expect, it } from "vitest"
import { aMeeting } from "../examples/answerMeetings.ts"
import { getMeetingRowStatusLabelKey } from "../getMeetingRowStatusLabelKey.ts"
import { groupMeetingsByDate } from "./groupMeetingsByDate.ts"
import { getDisplayedDateAndDuration, getDisplayedTime } from "./meetingTimes.ts"

/**
 * Months count from 0, so this is January, in the local time zone by which the grouping goes too.
 */
const at = (day: number, hours: number, minutes = 0) => new Date(2027, 0, day, hours, minutes)

it("puts meetings under their days, the latest first, and those without a date last", () => {
  const meetings = [
    aMeeting({ id: "undated", startedAt: null, scheduledAt: null }),
    aMeeting({ id: "early", startedAt: at(4, 8) }),
    aMeeting({ id: "planned", startedAt: null, scheduledAt: at(6, 9) }),
    aMeeting({ id: "late", startedAt: at(4, 23, 59) })
  ]
  // The planned meeting has no start and is placed by its scheduled time, on the 6th. Both
  // meetings of the 4th share a day, 23:59 before 8:00.
  const days = groupMeetingsByDate({ meetings, locale: "en" })
  expect(days.map((day) => day.meetings.map(({ id }) => id))).toEqual([
    ["planned"],
    ["late", "early"],
    ["undated"]
  ])
})

it.each([
  { postProcessingStep: "failed", summaryStatus: "completed", label: null },
  { postProcessingStep: "failed", summaryStatus: "pending", label: "meeting_status.error" },
  { status: "processing", summaryStatus: null, label: "meeting_status.processing" },
  {
    postProcessingStep: "transcribing",
    summaryStatus: "pending",
    label: "meetings_view.transcribing"
  },
  { summaryStatus: "pending", label: "meetings_view.summary_generating" },
  { hasFailedLocally: true, label: "meeting_status.error" }
] as const)("says $label of a meeting that is so far", ({ label, ...progress }) => {
  // Each case overrides only the named fields of the sample meeting. A failed step counts as an
  // error while the summary is pending, but not once it is completed.
  expect(getMeetingRowStatusLabelKey({ ...aMeeting(), ...progress })).toBe(label)
})

it("says when a meeting was, and how long", () => {
  const times = { scheduledAt: at(4, 9), startedAt: at(4, 9, 30), endedAt: at(4, 11, 30) }
  const labels = { locale: "de", todayLabel: "heute", yesterdayLabel: "gestern" }
  expect(getDisplayedTime({ ...times, locale: "de" })).toBe("09:30 - 11:30 ")
  expect(getDisplayedTime({ ...times, endedAt: null, locale: "de" })).toBe("09:30 ")
  // Taken from the clock, since “heute” depends on the day of the run. One second of length is
  // shown as a whole minute.
  const today = new Date(new Date().setHours(9, 30, 0, 0))
  const endedAt = new Date(today.getTime() + 1000)
  expect(
    getDisplayedDateAndDuration({ ...labels, scheduledAt: today, startedAt: today, endedAt })
  ).toBe("heute · 09:30 · 1 Min. ")
  expect(
    getDisplayedDateAndDuration({ ...labels, scheduledAt: null, startedAt: null, endedAt: null })
  ).toBe("")
})
