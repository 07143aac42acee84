/*
 * Pins down the texts made from a meeting's title, date and length: the name of an exported file,
 * and a duration in words and in compact form.
 */
import { expect, it } from "vitest"
import { buildMeetingExportFilename } from "./buildMeetingExportFilename.ts"
import { formatCompactMeetingDuration, formatMeetingDuration } from "./formatMeetingDuration.ts"

// Slashes and colons must not reach the filename. A title that has nothing else is dropped, and
// its date with it.
it.each([
  {
    title: "Morning round",
    date: new Date(2027, 0, 4),
    name: "2027-01-04 Morning round - transcript.txt"
  },
  { title: "Q1/Q2: plans", date: null, name: "Q1 Q2 plans - transcript.txt" },
  { title: " /?", date: new Date(2027, 0, 4), name: "transcript.txt" }
])("names the file of “$title”", ({ title, date, name }) => {
  expect(buildMeetingExportFilename({ title, date, kind: "transcript", extension: "txt" })).toBe(
    name
  )
})

// Words round up to whole minutes, and never say less than one: 3605 seconds are "1 hr 1 min". The
// compact form rounds to seconds, so 59.6 becomes "1m 0s".
it.each([
  { seconds: 0, inWords: "1 min", compact: "0s" },
  { seconds: 59.6, inWords: "1 min", compact: "1m 0s" },
  { seconds: 3605, inWords: "1 hr 1 min", compact: "1h 0m 5s" },
  { seconds: 7200, inWords: "2 hr", compact: "2h 0m 0s" }
])("says how long $seconds seconds are", ({ seconds, inWords, compact }) => {
  expect(formatMeetingDuration(seconds * 1000, "en")).toBe(inWords)
  expect(formatCompactMeetingDuration(seconds)).toBe(compact)
})
