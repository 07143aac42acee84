/*
 * Asks the recorder of this computer to begin and, once it has agreed, hands the meeting's link to
 * `useOpenMeetingLink`. Refusals and failures end in a toast, so a caller has nothing to wait for
 * or to catch.
 */
import type { RecordingRpcs } from "#shared/desktop/recording/rpc.ts"
import type { CalendarPromptSnapshot } from "#shared/records/meetings/calendarEvent.ts"
import { isMeetingLink } from "#shared/records/meetings/meetingProviders.ts"
import { withGoogleMeetAccount } from "#shared/records/meetings/withGoogleMeetAccount.ts"
import { toast } from "../../../base/design-system/index.ts"
import { valueOrThrow } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useRpcRuntime } from "../../../base/rpc/index.ts"
import { useOpenMeetingLink } from "./useOpenMeetingLink.ts"

export type StartRecording = (calendarEvent?: CalendarPromptSnapshot) => void

/** Begins a recording, joins its meeting, and says why where there is none. */
export function useStartRecording(): StartRecording {
  const t = useTranslations("Meetings.recording.refused")
  const runtime = useRpcRuntime<typeof RecordingRpcs>()
  const openLink = useOpenMeetingLink()
  const start = async (calendarEvent?: CalendarPromptSnapshot): Promise<void> => {
    const refusal = await valueOrThrow(
      runtime.command("recording.start", calendarEvent ? { calendarEvent } : {})
    )
    // A refusal is itself the key of its translation, so a new kind of refusal needs a text under
    // "Meetings.recording.refused". Nothing is opened after one.
    if (refusal) {
      toast.error(t(refusal))
      return
    }
    // Without a calendar event both are null, and the recording begins without opening any link.
    const { meetingUrl = null, selfEmail = null } = calendarEvent ?? {}
    if (meetingUrl && isMeetingLink(meetingUrl)) {
      await openLink(withGoogleMeetAccount(meetingUrl, selfEmail))
    }
  }
  // The promise ends here: whatever throws in `start` becomes this one toast.
  return (calendarEvent) => void start(calendarEvent).catch(() => toast.error(t("failed")))
}
