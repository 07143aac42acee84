/*
 * Chooses which account of a meeting to show and keeps the page the same around it. The service's
 * answer comes first, then what was last known of its saving, then what the recorder holds. With
 * none of these the page shows a placeholder, a retry, or the screen for a missing meeting.
 */
import { useEffect, useState } from "react"
import { MEETING_NOTES_PATH } from "#shared/records/meetings/meetingPaths.ts"
import { PageLayout } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { isReadRefused, PathStep } from "../../../service/routes/index.ts"
import { MeetingBesideChat } from "../chat/MeetingBesideChat.tsx"
import { toRecordedMeeting, toUnsavedMeeting, withLocalTitle } from "../list/toLocalMeeting.ts"
import { useDesktopRecordingControls } from "../recording/useDesktopRecordingControls.ts"
import { MeetingDetailedView } from "./MeetingDetailedView.tsx"
import { MissingMeeting } from "./MissingMeeting.tsx"
import { UnreadMeeting } from "./UnreadMeeting.tsx"
import { useMeeting } from "./useMeeting.ts"

/** One meeting, as the service tells of it, or this computer alone. */
export function MeetingPage({ meetingId }: { readonly meetingId: string }) {
  const t = useTranslations("Meetings")
  const recording = useDesktopRecordingControls()
  const isRecordedHere = recording.meetingId === meetingId
  // While the service has no answer yet, being recorded here is what keeps the question repeated.
  const { query, summaryPollController } = useMeeting(meetingId, isRecordedHere)
  const { data, error, refetch } = query
  const saveState = recording.saveStates.get(meetingId)
  // Once it is saved, it stays in sight until the service's answer is there.
  const [lastSaveState, setLastSaveState] = useState(saveState)
  // Set while rendering, which ends because the next pass finds both equal. An undefined state is
  // passed over, so the last one outlives the saving.
  if (saveState && saveState !== lastSaveState) setLastSaveState(saveState)
  const isUnsaved = saveState !== undefined
  // The cleanup does the work: it runs when the meeting stops being unsaved, and also when the
  // page goes, and reads the meeting again.
  useEffect(() => (isUnsaved ? () => void refetch() : undefined), [isUnsaved, refetch])
  // Another window may have deleted it.
  const isRefused = isReadRefused(error)
  // A failed reading leaves the earlier data in the query, so a refusal has to outweigh it.
  const isKnownToService = data !== undefined && !isRefused
  const meeting = isKnownToService
    ? withLocalTitle(data, recording)
    : lastSaveState
      ? toUnsavedMeeting(lastSaveState)
      : toRecordedMeeting(meetingId, recording)
  // Until the recorder's state is known, an error proves nothing: the meeting may exist only here.
  const isMissing = !meeting && error !== null && recording.isKnown
  if (isMissing && isRefused) return <MissingMeeting meetingId={meetingId} />
  return (
    <MeetingBesideChat meeting={meeting} isKnownToService={isKnownToService} recording={recording}>
      <PageLayout className="h-full">
        <PageLayout.TopBar>
          <PathStep href={MEETING_NOTES_PATH} label={t("title")} />
        </PageLayout.TopBar>
        {meeting ? (
          <MeetingDetailedView
            meeting={meeting}
            recording={recording}
            summaryPollController={summaryPollController}
          />
        ) : (
          <UnreadMeeting
            meetingId={meetingId}
            hasFailed={isMissing}
            onRetry={() => void refetch()}
          />
        )}
      </PageLayout>
    </MeetingBesideChat>
  )
}
