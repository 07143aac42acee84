/*
 * Checks without a browser which paths count as a meeting's notes, and in which order a task's
 * connectors are listed.
 */
import { expect, it } from "vitest"
import { getScheduledTaskConnectorIds } from "./getScheduledTaskConnectorIds.ts"
import { parseMeetingMentionTarget } from "./meetings.ts"

// Exactly one folder must stand between the root and MEETING.md. With none, the file name is
// missing; with "2026/monday", "monday" stands where the file name is expected. An encoded link
// comes back as a decoded path.
it.each([
  {
    target: "/knowledge/meetings/monday/MEETING.md",
    path: "/knowledge/meetings/monday/MEETING.md"
  },
  { target: "knowledge://meetings/a%20b/MEETING.md", path: "/knowledge/meetings/a b/MEETING.md" },
  { target: "/knowledge/meetings/MEETING.md", path: null },
  { target: "/knowledge/meetings/2026/monday/MEETING.md", path: null },
  { target: "/knowledge/meetings/monday/notes.md", path: null },
  { target: "/knowledge/dairy/monday/MEETING.md", path: null },
  { target: "/knowledge/dairy/../../etc/meetings/x/MEETING.md", path: null }
])("finds the meeting behind $target", ({ target, path }) => {
  expect(parseMeetingMentionTarget(target)).toBe(path)
})

const tag = (value: string, subType = "connection") =>
  ({ type: "inline_tag", subType, value, label: value }) as const

it("lists each connector once, where the message names it", () => {
  const ids = getScheduledTaskConnectorIds({
    message: [tag("mail"), tag("minutes", "skill"), tag("tides"), tag("mail")],
    connectorAutoApproval: { mode: "selected", connectorIds: ["clock", "tides"] }
  })
  // The second "mail" and the skill drop out, and "tides" keeps its place from the message, so
  // only "clock" is added.
  expect(ids).toEqual(["mail", "tides", "clock"])
})
