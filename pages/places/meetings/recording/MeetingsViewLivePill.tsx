import { useInfiniteQuery } from "@tanstack/react-query"
import { buildMeetingPath } from "#shared/records/meetings/meetingPaths.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { withLocalTitle } from "../list/toLocalMeeting.ts"
import { meetingsRead } from "../reads.ts"
import { useMeetingTitle } from "../useMeetingTitle.ts"
import { getMeetingsViewLivePillMeetingSummary } from "./listPill.ts"
import { LiveMeetingPill } from "./pill/LiveMeetingPill.tsx"
import { LiveMeetingPillPresence } from "./pill/LiveMeetingPillPresence.tsx"
import { RecordingActions } from "./RecordingActions.tsx"
import { RecordingStatus } from "./RecordingStatus.tsx"
import { useActiveMicDeviceName } from "./useActiveMicDeviceName.ts"
import type { DesktopRecordingControls } from "./useDesktopRecordingControls.ts"

interface MeetingsViewLivePillProps {
  readonly recording: DesktopRecordingControls
}

/** The recording that runs, above all that were made before. */
export function MeetingsViewLivePill({ recording }: MeetingsViewLivePillProps) {
  const getTitle = useMeetingTitle()
  const { push } = useAppNavigationActions()
  // Disabled, so this only reads what the cache holds for the list and starts no request of its
  // own. Until the list has loaded, data is undefined and the lookup below gets an empty array.
  const { data } = useInfiniteQuery(
    { ...meetingsRead(procedureUtils), enabled: false },
    queryClient
  )
  const { state, title, calendarEventTitle } = recording
  // This status is coarser than state: a paused recorder still counts as "recording" in
  // listPill.ts. That is why isMoving below asks state, and the tiles rest during a pause.
  const { status, meetingId } = recording.livePill
  // A null status stays null here, so the lookup is skipped and the presence wrapper is told that
  // nothing is visible.
  const meeting =
    status &&
    getMeetingsViewLivePillMeetingSummary({
      meetings: data?.pages.flatMap(({ items }) => items) ?? [],
      meetingId,
      meetingTitle: title,
      calendarEventTitle,
      pillStatus: status
    })
  return (
    <LiveMeetingPillPresence isVisible={Boolean(meeting)}>
      {status && meeting && (
        <LiveMeetingPill
          meetingId={meeting.id}
          title={getTitle(withLocalTitle(meeting, recording))}
          status={
            <>
              <RecordingStatus status={status} recording={recording} />
              <ActiveMicName />
            </>
          }
          isMoving={state === "recording"}
          actions={<RecordingActions recording={recording} />}
          onOpen={() => push(buildMeetingPath(meeting.id, "transcript"))}
        />
      )}
    </LiveMeetingPillPresence>
  )
}

/** Whoever has the wrong one sees it before the meeting is over. */
function ActiveMicName() {
  // The hook is called in a component of its own, so it runs only while a pill is shown.
  const name = useActiveMicDeviceName()
  return name && <bdi className="truncate text-subtle">{name}</bdi>
}
