/*
 * Checks which meeting a recording started now belongs to, how event times are read, and which
 * addresses count as calls or as links. Times are built without an offset, so they are local and
 * the results don't hang on the machine's time zone.
 */
import { expect, it } from "vitest"
import { getCalendarEventBuckets, parseEventTime } from "./calendarEventRules.ts"
import { findMeetingProvider, isMeetingLink } from "./meetingProviders.ts"

const at = (time: string) => `2027-03-04T${time}:00`
/**
 * A start with a hyphen is taken as a whole date, and a null end stays null.
 */
const anEvent = (name: string, start: string, end: string | null) => ({
  name,
  startTime: start.includes("-") ? start : at(start),
  endTime: end && at(end)
})

// At 08:58 the start two minutes away wins over the meeting since 08:30. At 09:10 no start is
// within five minutes, so the latest one under way counts. The fair lasts ten hours, over the
// limit of eight, and the endless event is taken to end at 16:00.
it.each([
  {
    when: "one is about to begin, another is under way",
    now: "08:58",
    events: [anEvent("long", "08:30", "09:30"), anEvent("next", "09:00", "09:30")],
    candidate: "next"
  },
  {
    when: "two are under way",
    now: "09:10",
    events: [anEvent("first", "08:00", "10:00"), anEvent("second", "08:30", "10:00")],
    candidate: "second"
  },
  {
    when: "the next one is ten minutes away",
    now: "08:50",
    events: [anEvent("next", "09:00", "09:30")],
    candidate: "next"
  },
  {
    when: "there are only a day, a fair and what is over",
    now: "12:00",
    events: [
      anEvent("day", "2027-03-04", null),
      anEvent("fair", "08:00", "18:00"),
      anEvent("over", "10:00", "11:00")
    ],
    candidate: undefined
  },
  {
    when: "one of this morning never said when it ends",
    now: "20:00",
    events: [anEvent("endless", "08:00", null)],
    candidate: undefined
  }
])("finds what somebody means who records now: $when", ({ now, events, candidate }) => {
  const buckets = getCalendarEventBuckets({ events, now: new Date(at(now)) })
  expect(buckets.candidate?.name).toBe(candidate)
})

it("keeps a day at midnight here, and takes no other words for a time", () => {
  // Month 2 is March. `Date.parse` would read a day alone as midnight in UTC.
  expect(parseEventTime("2027-03-04")).toBe(new Date(2027, 2, 4).getTime())
  expect(["", null, "soon"].map(parseEventTime)).toEqual([null, null, null])
})

// A web address of no known provider is still a link. The host has to match as a whole:
// `zoom.us.example` only begins like a known one.
it.each([
  { url: "https://meet.google.com/abc-defg-hij", provider: "google-meet", isLink: true },
  { url: "https://studio.zoom.us/j/123", provider: "zoom", isLink: true },
  { url: "zoommtg://zoom.us/join?confno=123", provider: "zoom", isLink: true },
  { url: "https://zoom.us.example/j/123", provider: null, isLink: true },
  { url: "file:///etc/passwd", provider: null, isLink: false },
  { url: "ssh://x", provider: null, isLink: false },
  { url: "toString:x", provider: null, isLink: false },
  { url: "no address", provider: null, isLink: false }
])("tells calls from what an invitation must not open: $url", ({ url, provider, isLink }) => {
  expect([findMeetingProvider(url), isMeetingLink(url)]).toEqual([provider, isLink])
})
