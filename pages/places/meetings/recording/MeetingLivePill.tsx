/*
 * Shows a pill about one meeting by folding the recorder's state and the meeting's own status into
 * a snapshot that lives in React state. Each render derives the next snapshot from the previous
 * one. That snapshot decides whether a pill is there, what it says, and whether the recorder's
 * data and actions belong to this meeting. The history matters, because an end is only told when
 * an earlier stage was seen.
 */
import { useState } from "react"
import type { MeetingSummary } from "#shared/records/meetings/meetingDetails.ts"
import { useMeetingTitle } from "../useMeetingTitle.ts"
import {
  getInitialMeetingDetailedViewLivePillSnapshot,
  getNextMeetingDetailedViewLivePillSnapshot
} from "./meetingPill.ts"
import { LiveMeetingPill } from "./pill/LiveMeetingPill.tsx"
import { LiveMeetingPillPresence } from "./pill/LiveMeetingPillPresence.tsx"
import { RecordingActions } from "./RecordingActions.tsx"
import { RecordingStatus } from "./RecordingStatus.tsx"
import type { DesktopRecordingControls } from "./useDesktopRecordingControls.ts"

interface MeetingLivePillProps {
  readonly recording: DesktopRecordingControls
  readonly meeting: MeetingSummary
}

/** On a meeting's own page: that it is being recorded, whoever does it, and what becomes of that. */
export function MeetingLivePill({ recording, meeting }: MeetingLivePillProps) {
  const getTitle = useMeetingTitle()
  const inputs = {
    desktopRecordingState: recording.state,
    isCurrentDesktopMeeting: recording.meetingId === meeting.id,
    isOtherDesktopMeetingCurrent:
      recording.meetingId !== null && recording.meetingId !== meeting.id,
    meetingId: meeting.id,
    meetingStatus: meeting.status
  }
  // The initializer runs on the first render only; a change of meeting is dealt with by the step
  // below, which drops a snapshot with another meeting's id.
  const [previousSnapshot, setSnapshot] = useState(() =>
    getInitialMeetingDetailedViewLivePillSnapshot(inputs)
  )
  // The output uses this new snapshot and not the stored one, so the pill is never one step behind
  // its inputs.
  const snapshot = getNextMeetingDetailedViewLivePillSnapshot({ ...inputs, previousSnapshot })
  const { status, hasMatchedCurrentDesktopMeeting } = snapshot
  const hasChanged =
    status !== previousSnapshot.status ||
    hasMatchedCurrentDesktopMeeting !== previousSnapshot.hasMatchedCurrentDesktopMeeting ||
    meeting.id !== previousSnapshot.meetingId
  // Setting state while rendering makes React render again at once. The snapshot is a new object
  // each time, so without comparing its fields this would never settle.
  if (hasChanged) setSnapshot(snapshot)
  const own = hasMatchedCurrentDesktopMeeting ? recording : null
  return (
    <LiveMeetingPillPresence isVisible={status !== null}>
      {status && (
        <LiveMeetingPill
          meetingId={meeting.id}
          title={getTitle(meeting)}
          status={<RecordingStatus status={status} recording={own} />}
          isMoving={own ? own.state === "recording" : status === "recording"}
          actions={own && <RecordingActions recording={own} />}
          onOpen={null}
        />
      )}
    </LiveMeetingPillPresence>
  )
}
