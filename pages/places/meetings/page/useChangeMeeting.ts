import { useMutation } from "@tanstack/react-query"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { AUDIO_IN_SPEAKER_KEY } from "#shared/records/meetings/liveTranscript.ts"
import type { MeetingCategory, MeetingDetails } from "#shared/records/meetings/meetingDetails.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import {
  apiWithoutReact,
  procedureUtils,
  queryClient,
  showChangesAtOnce
} from "../../../service/query/index.ts"
import { meetingRead } from "../reads.ts"

export type MeetingChange =
  | { readonly title: string }
  /** Brings another summary, where there is one. */
  | { readonly category: MeetingCategory }
  /** With null, the speaker has no name any more. */
  | { readonly speakerKey: string; readonly name: string | null }

/** Changes a meeting at once. Whatever the service refuses is taken back, and nothing else. */
export function useChangeMeeting({ id, status }: MeetingDetails): (change: MeetingChange) => void {
  const t = useTranslations("Meetings")
  const { mutate } = useMutation(
    {
      ...showChangesAtOnce<MeetingDetails, MeetingChange>({
        mutationKey: ["meeting", id],
        queryKey: meetingRead(procedureUtils, id).queryKey,
        apply,
        onRefused: () => void toast.error(t("change_failed")),
        onSettled: () =>
          queryClient.invalidateQueries({ queryKey: procedureUtils.meetingNotes.pathKey() })
      }),
      mutationFn: (change: MeetingChange) => send(id, change)
    },
    queryClient
  )
  return (change) => {
    if ("speakerKey" in change) {
      track(TrackingEventName.MEETING_TRANSCRIPTION_UPDATED, {
        meeting_id: id,
        updated_field: "speaker_name",
        speaker_channel: change.speakerKey === AUDIO_IN_SPEAKER_KEY ? "audio_in" : "audio_out",
        is_recording: status === "recording",
        name_chars: change.name?.length ?? 0
      })
    }
    mutate(change)
  }
}

function send(id: string, change: MeetingChange): Promise<unknown> {
  const { meetingNotes } = apiWithoutReact
  if ("title" in change) return meetingNotes.renameMeeting.mutate({ id, ...change })
  if ("category" in change) return meetingNotes.setMeetingCategory.mutate({ id, ...change })
  return meetingNotes.renameSpeaker.mutate({ id, ...change })
}

function apply(meeting: MeetingDetails, change: MeetingChange): MeetingDetails {
  if ("title" in change) return { ...meeting, userTitle: change.title || null }
  if ("category" in change) {
    const isAnew = Boolean(meeting.summary)
    return { ...meeting, ...change, ...(isAnew && summaryToCome) }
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

const summaryToCome = {
  summary: null,
  summaryCitations: [],
  summaryStatus: "pending",
  postProcessingStep: "summarizing"
} as const satisfies Partial<MeetingDetails>
