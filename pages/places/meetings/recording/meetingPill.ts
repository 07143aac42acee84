/*
 * Works out the pill on a meeting's own page from two sources: the recorder on this computer and
 * the meeting's status at the service. Each step first settles whether the recorder speaks for
 * this meeting, then asks it, and falls back on the service when it has no answer. The snapshot
 * carries that match and the last status to the next step. It belongs to one meeting id and starts
 * blank for another.
 */
import type { RecorderState } from "#shared/desktop/recording/states.ts"
import type { MeetingStatus } from "#shared/records/meetings/meetingDetails.ts"
import {
  mapDesktopRecordingStateToMeetingsViewLivePillStatus,
  type LivePillStatus
} from "./listPill.ts"

/** What the pill on a meeting's own page says. */
export interface MeetingDetailedViewLivePillSnapshot {
  /** This computer has recorded the meeting, and no other one since. */
  readonly hasMatchedCurrentDesktopMeeting: boolean
  readonly meetingId: string
  readonly status: LivePillStatus | null
}

/**
 * Both flags are false when the recorder has no meeting, which is not the same as having another
 * one: only the latter ends a match.
 */
interface SnapshotInputs {
  readonly desktopRecordingState: RecorderState | null
  readonly isCurrentDesktopMeeting: boolean
  readonly isOtherDesktopMeetingCurrent: boolean
  readonly meetingId: string
  readonly meetingStatus: MeetingStatus
}

/** For a meeting that is recorded elsewhere, such as by a bot in the call. */
export function getMeetingDetailedViewLivePillStatus({
  meetingStatus,
  hasSeenProcessing
}: {
  readonly meetingStatus: MeetingStatus
  readonly hasSeenProcessing: boolean
}): LivePillStatus | null {
  switch (meetingStatus) {
    case "joining":
    case "recording":
    case "processing":
      return meetingStatus
    case "completed":
      // A meeting of last week is "completed" from the first look and shows nothing. One that was
      // seen "processing" before gets its completed pill.
      return hasSeenProcessing ? meetingStatus : null
    default:
      return null
  }
}

export function getNextMeetingDetailedViewLivePillStatus({
  desktopRecordingState,
  isDesktopRecordingMeeting,
  meetingStatus,
  previousStatus
}: {
  readonly desktopRecordingState: RecorderState | null
  readonly isDesktopRecordingMeeting: boolean
  readonly meetingStatus: MeetingStatus
  readonly previousStatus: LivePillStatus | null
}): LivePillStatus | null {
  // For one meeting this is final: nothing that the recorder or the service says later takes the
  // pill back.
  if (previousStatus === "completed") return "completed"
  const hasSeenProcessing = previousStatus === "processing"
  if (isDesktopRecordingMeeting) {
    const status = mapDesktopRecordingStateToMeetingsViewLivePillStatus({
      recordingState: desktopRecordingState,
      previousStatus
    })
    if (status) return status
    // The mapping above gives null for a success straight after "recording" or "joining". Here any
    // earlier status is enough to call it completed.
    if (desktopRecordingState === "success" && previousStatus) return "completed"
    // The service hears of the end only when the meeting is saved.
    const isUnknownToService = meetingStatus === "joining" || meetingStatus === "recording"
    // Without this, a pill at "processing" would fall back to "recording" once the recorder has
    // let go of the meeting while the service still has the old status.
    if (!desktopRecordingState && hasSeenProcessing && isUnknownToService) return "processing"
  }
  return getMeetingDetailedViewLivePillStatus({ meetingStatus, hasSeenProcessing })
}

/**
 * Runs an ordinary step from a blank snapshot, so a recording that succeeded before the page
 * opened isn't announced.
 */
export const getInitialMeetingDetailedViewLivePillSnapshot = (
  inputs: SnapshotInputs
): MeetingDetailedViewLivePillSnapshot =>
  getNextMeetingDetailedViewLivePillSnapshot({
    ...inputs,
    previousSnapshot: createFreshSnapshot(inputs.meetingId)
  })

export function getNextMeetingDetailedViewLivePillSnapshot({
  previousSnapshot,
  ...inputs
}: SnapshotInputs & {
  readonly previousSnapshot: MeetingDetailedViewLivePillSnapshot
}): MeetingDetailedViewLivePillSnapshot {
  const { meetingId, isCurrentDesktopMeeting, isOtherDesktopMeetingCurrent } = inputs
  // React may keep the component when the page moves to another meeting. The old match and a final
  // "completed" must not carry over to it.
  const previous =
    previousSnapshot.meetingId === meetingId ? previousSnapshot : createFreshSnapshot(meetingId)
  // The match outlasts the recorder's own meeting id: it holds while no meeting is current and
  // ends as soon as another one is.
  const hasMatchedCurrentDesktopMeeting =
    isCurrentDesktopMeeting ||
    (previous.hasMatchedCurrentDesktopMeeting && !isOtherDesktopMeetingCurrent)
  const status = getNextMeetingDetailedViewLivePillStatus({
    desktopRecordingState: inputs.desktopRecordingState,
    isDesktopRecordingMeeting: hasMatchedCurrentDesktopMeeting,
    meetingStatus: inputs.meetingStatus,
    previousStatus: previous.status
  })
  return { hasMatchedCurrentDesktopMeeting, meetingId, status }
}

const createFreshSnapshot = (meetingId: string): MeetingDetailedViewLivePillSnapshot => ({
  hasMatchedCurrentDesktopMeeting: false,
  meetingId,
  status: null
})
