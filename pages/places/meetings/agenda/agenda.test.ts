/*
 * Checks the agenda's pure helpers: which events can be recorded now, how events fall into days,
 * how far the window reaches, and how times and people are written. Dates are built in local time,
 * as the helpers work with the user's own days.
 */
import { expect, it } from "vitest"
import {
  computeWindow,
  formatEventTimeRange,
  getStartNowEvents,
  groupCalendarEventsByDay,
  hasEventEnded
} from "./calendarDays.ts"
import { formatParticipants } from "./participants.ts"

const moreLabel = (count: number) => `and ${count} more`
/**
 * Months count from zero, so at(10) is 10:00 on 4 March 2027.
 */
const at = (hours: number, minutes = 0, day = 4) => new Date(2027, 2, day, hours, minutes)
/**
 * A string start passes through untouched, which lets a test give a bare day or text that is no
 * time.
 */
const anEvent = (calendarEventId: string, start: Date | string, end: Date | null) => ({
  calendarEventId,
  startTime: typeof start === "string" ? start : start.toISOString(),
  endTime: end && end.toISOString()
})

it("tells which meetings can be recorded now, and which one is meant", () => {
  const now = at(10)
  const events = [
    anEvent("under way", at(9, 58), at(11)),
    anEvent("soon", at(10, 4), at(11)),
    anEvent("later", at(15), at(16)),
    anEvent("over", at(8), at(9))
  ]
  expect(Object.fromEntries(getStartNowEvents({ events, now }))).toEqual({
    "under way": { timing: "now", isPrimary: true },
    soon: { timing: "starting_soon", isPrimary: false }
  })
  // "over" alone has ended, as its end at 9:00 lies before 10:00.
  expect(events.filter((event) => hasEventEnded({ event, now })).length).toBe(1)
})

it("puts events under the user's own days, and leaves out what nobody can read", () => {
  const events = [
    anEvent("tomorrow", at(9, 0, 5), null),
    anEvent("broken", "some day", null),
    anEvent("late", at(23), null),
    anEvent("all day", "2027-03-04", null)
  ]
  // "tomorrow" comes first in the input and last in the result, so this checks the sorting as
  // well.
  expect(
    groupCalendarEventsByDay(events).map(({ key, events: found }) => [key, found.length])
  ).toEqual([
    ["2027-03-04", 2],
    ["2027-03-05", 1]
  ])
  const { startDate, endDate } = computeWindow(at(10, 30))
  expect([startDate, endDate]).toEqual([
    at(10).toISOString(),
    new Date(2027, 2, 11, 23, 59, 59, 999).toISOString()
  ])
})

it.each([
  { event: anEvent("", at(9), at(10)), range: "9 - 10" },
  { event: anEvent("", at(9), null), range: "9" },
  { event: anEvent("", "", at(10)), range: null }
])("says when it is: $range", ({ event, range }) => {
  expect(formatEventTimeRange({ event, formatTime: (time) => `${time.getHours()}` })).toBe(range)
})

it("names three people, and counts the others that have a name", () => {
  const participants = [
    { firstName: " ", email: "nora.lindqvist@studio.example" },
    { firstName: "idris", email: null },
    { firstName: null, email: " " },
    ...["Ada", "Ben", "Cleo"].map((firstName) => ({ firstName, email: null }))
  ]
  // The blank name falls back to its address and the entry with neither is dropped: five names
  // remain, three shown and two counted.
  expect(formatParticipants({ participants, moreLabel })).toBe("Nora, Idris, Ada and 2 more")
  expect(formatParticipants({ participants: [], moreLabel })).toBeNull()
})
