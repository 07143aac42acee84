/*
 * Puts the state of a meeting into an icon with a few words, or into nothing. A save state on this
 * computer comes first and hides what the service says. Otherwise the label for progress or
 * failure decides, and only without a label does the plain status of the meeting get its turn.
 */
import type { ReactNode } from "react"
import type { MeetingSaveState } from "#shared/desktop/recording/rpc.ts"
import { isMeetingStatus, type MeetingSummary } from "#shared/records/meetings/meetingDetails.ts"
import { SivoLoader } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { getMeetingRowStatusLabelKey } from "../getMeetingRowStatusLabelKey.ts"
import { MeetingListeningAnimatedIcon } from "../setup/MeetingListeningAnimatedIcon.tsx"
import { MeetingStatusIcon } from "./MeetingStatusIcon.tsx"

interface MeetingRowStatusProps {
  readonly meeting: MeetingSummary
  readonly saveState: MeetingSaveState | undefined
}

/** What is still to come, or went wrong. Nothing for a meeting that is as it should be. */
export function MeetingRowStatus({ meeting, saveState }: MeetingRowStatusProps) {
  const t = useTranslations("Meetings")
  if (saveState) {
    // The row itself already gives the reason and a button to retry.
    if (saveState.status !== "saving") return null
    return (
      <Status icon={<SivoLoader aria-hidden className="size-4" />} text={t("unsaved.saving")} />
    )
  }
  const { type } = meeting
  // A status that `isMeetingStatus` doesn't recognise is shown as scheduled, so the icon and the
  // translation key below exist for it.
  const status = isMeetingStatus(meeting.status) ? meeting.status : "scheduled"
  const label = getMeetingRowStatusLabelKey(meeting)
  if (label === "meeting_status.recording" && type !== "audio-in-out") {
    return <Status icon={<MeetingListeningAnimatedIcon />} text={t(label)} />
  }
  if (label) {
    // A completed meeting that is still being transcribed or summarised gets the icon for
    // processing, not the one for completed.
    const shown = label === "meeting_status.error" ? "error" : "processing"
    const icon = <MeetingStatusIcon status={status === "recording" ? status : shown} />
    return <Status icon={icon} text={t(label)} />
  }
  // The label has told of these two.
  if (status === "completed" || status === "recording" || status === "processing") return null
  // Left for statuses without a label, such as "cancelled" or "joining".
  return <Status icon={<MeetingStatusIcon status={status} />} text={t(`list.status.${status}`)} />
}

/**
 * On small screens the words are hidden from sight but still read out, so the icon needs no name
 * of its own.
 */
const Status = ({ icon, text }: { readonly icon: ReactNode; readonly text: string }) => (
  <span className="flex items-center gap-1.5 text-ui-xs text-muted">
    {icon}
    <span className="max-sm:sr-only">{text}</span>
  </span>
)
