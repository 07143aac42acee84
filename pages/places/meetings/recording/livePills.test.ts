/*
 * Plays sequences of moments through the two pill reducers and compares what is shown after each.
 * The first table covers the pill in the list, where only the recorder speaks; the second covers a
 * meeting's own page, where the meeting's status has a say as well. In both, the result of one
 * moment is the previous state of the next, so the order within a sequence is what is tested.
 */
import { expect, it } from "vitest"
import type { RecorderState } from "#shared/desktop/recording/states.ts"
import type { MeetingStatus } from "#shared/records/meetings/meetingDetails.ts"
import { getNextMeetingsViewLivePillState, noLivePill } from "./listPill.ts"
import {
  getInitialMeetingDetailedViewLivePillSnapshot,
  getNextMeetingDetailedViewLivePillSnapshot
} from "./meetingPill.ts"

/**
 * The recorder's state and the id of the meeting it is busy with.
 */
type Told = readonly [RecorderState | null, string | null]

// In the last case the same state, "success", comes twice. For a it follows "processing" and shows
// as completed; for b it follows a's completed pill and clears it.
it.each<{ when: string; told: readonly Told[]; shown: string }>([
  {
    when: "a meeting is recorded, and the next one fails to start",
    told: [
      ["starting", "a"],
      ["recording", "a"],
      ["stopping", "a"],
      ["success", "a"],
      ["error", "b"]
    ],
    shown: "joining a, recording a, processing a, completed a, completed a"
  },
  {
    when: "it was over before the page opened",
    told: [
      ["success", "a"],
      [null, null]
    ],
    shown: "-, -"
  },
  {
    when: "the next one begins while the first is saved",
    told: [
      ["saving", "a"],
      ["success", "a"],
      ["starting", "b"],
      ["error", "b"]
    ],
    shown: "processing a, completed a, joining b, -"
  },
  {
    when: "another one has been finished",
    told: [
      ["saving", "a"],
      ["success", "a"],
      ["success", "b"]
    ],
    shown: "processing a, completed a, -"
  }
])("says in the list what becomes of a recording: $when", ({ told, shown }) => {
  // Lives outside the callback, because each moment builds on the pill left by the one before.
  let state = noLivePill
  const all = told.map(([recordingState, currentMeetingId]) => {
    state = getNextMeetingsViewLivePillState({
      recordingState,
      currentMeetingId,
      previousState: state
    })
    // A dash marks a moment without a pill.
    return state.status ? `${state.status} ${state.meetingId}` : "-"
  })
  expect(all.join(", ")).toBe(shown)
})

type Seen = readonly [...Told, MeetingStatus]

/**
 * The page is always that of meeting "a". With "b" as the current id it is another meeting's
 * recording, and with null both flags are false.
 */
const read = ([desktopRecordingState, currentId, meetingStatus]: Seen) => ({
  desktopRecordingState,
  isCurrentDesktopMeeting: currentId === "a",
  isOtherDesktopMeetingCurrent: currentId !== null && currentId !== "a",
  meetingId: "a",
  meetingStatus
})

// In the first case the recorder falls silent while the service still says "recording". The page
// keeps "processing" until the service reports "completed", and that stays when b begins.
it.each<{ when: string; seen: readonly Seen[]; shown: readonly (string | null)[] }>([
  {
    when: "recorded here, and saved after a while",
    seen: [
      ["recording", "a", "recording"],
      ["saving", "a", "recording"],
      [null, null, "recording"],
      [null, null, "completed"],
      ["starting", "b", "completed"]
    ],
    shown: ["recording", "processing", "processing", "completed", "completed"]
  },
  {
    when: "recorded by a bot in the call",
    seen: [
      [null, null, "joining"],
      [null, null, "processing"],
      [null, null, "completed"]
    ],
    shown: ["joining", "processing", "completed"]
  },
  { when: "of last week", seen: [["recording", "b", "completed"]], shown: [null] }
])("says on the page of a meeting what becomes of it: $when", ({ seen, shown }) => {
  // The first moment is fed in twice, here and again in the loop, much as on a first render. The
  // same input must therefore give the same status again.
  let snapshot = getInitialMeetingDetailedViewLivePillSnapshot(read(seen[0]!))
  const statuses = seen.map((moment) => {
    snapshot = getNextMeetingDetailedViewLivePillSnapshot({
      ...read(moment),
      previousSnapshot: snapshot
    })
    return snapshot.status
  })
  expect(statuses).toEqual(shown)
})
