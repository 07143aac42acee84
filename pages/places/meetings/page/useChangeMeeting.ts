import { useMutation } from "@tanstack/react-query"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { getErrorHttpStatus } from "#shared/helpers/retry/index.ts"
import { AUDIO_IN_SPEAKER_KEY } from "#shared/records/meetings/liveTranscript.ts"
import type {
  MeetingCategory,
  MeetingDetails,
  MeetingSummary
} from "#shared/records/meetings/meetingDetails.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import {
  apiWithoutReact,
  procedureUtils,
  queryClient,
  showChangesAtOnce
} from "../../../service/query/index.ts"
import { editListedMeetings } from "../list/editListedMeetings.ts"
import { meetingChangesKey, refreshMeetings } from "../meetingChanges.ts"
import { meetingRead } from "../reads.ts"

export type MeetingChange =
  /** Where the recorder has the title as well, it arrives with the recording at the latest. */
  | { readonly title: string; readonly isKeptHere?: boolean }
  /** A summary that failed, or never came, is to be written after all. */
  | { readonly summary: null }
  /** Brings another summary, where there is one. */
  | { readonly category: MeetingCategory }
  /** With null, the speaker has no name any more. */
  | { readonly speakerKey: string; readonly name: string | null }

/** What the service says to a change. */
interface MeetingChangeAnswer {
  readonly summaryStatus?: MeetingDetails["summaryStatus"]
  readonly status?: "started" | "already_running"
}

type ChangeMeeting = (
  change: MeetingChange,
  /** Gets null where the change is refused. */
  onAnswered?: (answer: MeetingChangeAnswer | null) => void
) => void

/** Changes a meeting at once. Whatever the service refuses is taken back, and nothing else. */
export function useChangeMeeting({
  id,
  status
}: Pick<MeetingSummary, "id" | "status">): ChangeMeeting {
  const t = useTranslations("Meetings")
  const changes = showChangesAtOnce<MeetingDetails, MeetingChange>({
    mutationKey: [...meetingChangesKey, id],
    queryKey: meetingRead(procedureUtils, id).queryKey,
    apply,
    onRefused(refused) {
      if ("title" in refused && refused.isKeptHere) return
      toast.error(
        t("summary" in refused ? "meeting_detailed_view.retry_summary_error" : "change_failed")
      )
    },
    onSettled: refreshMeetings
  })
  const { mutateAsync } = useMutation(
    {
      ...changes,
      mutationFn: (change: MeetingChange) => send(id, change),
      // Only the answer may have been lost, and each change can be made twice.
      retry: (failureCount, error) => failureCount === 0 && getErrorHttpStatus(error) === null,
      onSuccess(answer: MeetingChangeAnswer, change: MeetingChange, changing) {
        changes.onSuccess(answer, change, changing)
        if (!("title" in change)) return
        toast.success(t("renamed"))
        editListedMeetings(id, (meeting) => ({ ...meeting, userTitle: change.title || null }))
      }
    },
    queryClient
  )
  return (change, onAnswered = () => {}) => {
    if ("speakerKey" in change) {
      track(TrackingEventName.MEETING_TRANSCRIPTION_UPDATED, {
        meeting_id: id,
        updated_field: "speaker_name",
        speaker_channel: change.speakerKey === AUDIO_IN_SPEAKER_KEY ? "audio_in" : "audio_out",
        is_recording: status === "recording",
        name_chars: change.name?.length ?? 0
      })
    }
    mutateAsync(change).then(onAnswered, () => onAnswered(null))
  }
}

async function send(id: string, change: MeetingChange): Promise<MeetingChangeAnswer> {
  const { meetingNotes } = apiWithoutReact
  if ("summary" in change) return meetingNotes.retryMeetingSummary.mutate({ id })
  if ("category" in change) return meetingNotes.setMeetingCategory.mutate({ id, ...change })
  if ("title" in change) await meetingNotes.renameMeeting.mutate({ id, title: change.title })
  else await meetingNotes.renameSpeaker.mutate({ id, ...change })
  return {}
}

function apply(meeting: MeetingDetails, change: MeetingChange): MeetingDetails {
  if ("title" in change) return { ...meeting, userTitle: change.title || null }
  if ("category" in change) return { ...meeting, ...change }
  if ("summary" in change) {
    return { ...meeting, ...change, summaryStatus: "pending", postProcessingStep: null }
  }
  const { speakerKey, name } = change
  const { [speakerKey]: _before, ...others } = meeting.speakerNames
  return {
    ...meeting,
    speakerNames: name ? { ...others, [speakerKey]: name } : others,
    transcript:
      meeting.transcript?.map((entry) =>
        entry.speakerId === speakerKey ? { ...entry, speakerName: name } : entry
      ) ?? null
  }
}
