/*
 * Checks the three outcomes: the list of meetings, the transcript of the current one, and the
 * transcript with a share context for a meeting that belongs elsewhere.
 */
import { expect, it } from "vitest"
import { getMeetingPathToOpen } from "./getMeetingPathToOpen.ts"

/**
 * The ampersand and the space matter: unescaped, the ampersand would cut the context in two within
 * the query.
 */
const elsewhere = { organizationId: "dairy", workspaceId: "shop & market" }

it.each([
  { when: "nothing is recorded", meetingId: null, context: null, path: "/work/meetings" },
  { when: "a meeting is", meetingId: "a", context: null, path: "/work/meetings/a?tab=transcript" },
  {
    when: "its organization is not the open one",
    meetingId: "a",
    context: elsewhere,
    path: `/work/meetings/a?${new URLSearchParams({
      tab: "transcript",
      share_context: JSON.stringify(elsewhere)
    }).toString()}`
  }
])("opens $path when $when", ({ meetingId, context, path }) => {
  const session = { getMeetingId: () => meetingId, getMeetingContextElsewhere: () => context }
  expect(getMeetingPathToOpen(session, "1")).toBe(path)
})
