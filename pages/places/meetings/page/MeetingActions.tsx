/*
 * Offers the buttons in the header of a meeting's page. The open tab decides whether the summary
 * or the transcript can be copied, and the copy button appears only if there is something to copy.
 * The menu beside it stands there in either case, with a download when there are words to write.
 * The copy button knows nothing of meetings: it hands its texts and a callback to the function it
 * was given.
 */
import type { MeetingSaveState } from "#shared/desktop/recording/rpc.ts"
import type { MeetingDetails } from "#shared/records/meetings/meetingDetails.ts"
import { MEETING_NOTES_PATH, type MeetingTab } from "#shared/records/meetings/meetingPaths.ts"
import {
  IconClipboard,
  IconClipboardCheck,
  IconDownload,
  SivoButton,
  SivoDropdownMenuItem,
  useCopied
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { MeetingActionsMenu } from "../actions/MeetingActionsMenu.tsx"
import { DiagnosticsItem } from "../recording/DiagnosticsItem.tsx"
import { hasSummaryContent } from "../summary/summaryProgress.ts"
import { useSpeakerLabels } from "../transcript/useSpeakerLabels.ts"
import {
  copyMeetingSummary,
  copyMeetingTranscript,
  downloadMeetingTranscript
} from "./exportMeeting.ts"

interface MeetingActionsProps {
  readonly meeting: MeetingDetails
  readonly title: string
  /** Which is what can be copied. */
  readonly tab: MeetingTab
  /**
   * Undefined when this computer holds no unsaved recording of the meeting. It is passed on to the
   * menu, as is the flag below.
   */
  readonly saveState: MeetingSaveState | undefined
  readonly isRecordedHere: boolean
}

/** What can be done with a meeting as a whole. */
export function MeetingActions({
  meeting,
  title,
  tab,
  saveState,
  isRecordedHere
}: MeetingActionsProps) {
  const t = useTranslations("Meetings")
  // Copy and download both get these labels, so that speakers are called the same in either.
  const labels = useSpeakerLabels()
  // After a deletion the list takes the place of this page in the history. With a push, going back
  // would lead to a meeting that is gone.
  const { replace } = useAppNavigationActions()
  // Null and an empty transcript are the same here: nothing to copy or download.
  const hasTranscript = Boolean(meeting.transcript?.length)
  return (
    <>
      {tab === "summary" && hasSummaryContent(meeting) && (
        <CopyButton
          what="summary"
          copy={(context) => copyMeetingSummary({ meeting, ...context })}
        />
      )}
      {tab === "transcript" && hasTranscript && (
        <CopyButton
          what="transcript"
          copy={(context) => copyMeetingTranscript({ meeting, labels, ...context })}
        />
      )}
      <MeetingActionsMenu
        meeting={meeting}
        title={title}
        saveState={saveState}
        isRecordedHere={isRecordedHere}
        variant="secondary"
        onDeleted={() => replace(MEETING_NOTES_PATH)}
      >
        {hasTranscript && (
          <SivoDropdownMenuItem
            icon={IconDownload}
            onClick={() => downloadMeetingTranscript({ meeting, title, labels })}
          >
            {t("download")}
          </SivoDropdownMenuItem>
        )}
        <DiagnosticsItem id={meeting.id} title={title} />
      </MeetingActionsMenu>
    </>
  )
}

/**
 * Taken from the function for summaries. The one for transcripts is called with the same two
 * values, so both have to accept them.
 */
type CopyContext = Pick<Parameters<typeof copyMeetingSummary>[0], "t" | "onCopied">

interface CopyButtonProps {
  /**
   * Also picks the label: "summary" shows the text `copy_summary`.
   */
  readonly what: "summary" | "transcript"
  readonly copy: (context: CopyContext) => Promise<void>
}

function CopyButton({ what, copy }: CopyButtonProps) {
  const t = useTranslations("Meetings.meeting_detailed_view")
  // The icon changes when the copy function calls `onCopied`, not at the click, so a copy that
  // never reports back doesn't look like a success.
  const [isCopied, setCopied] = useCopied()
  return (
    <SivoButton
      variant="secondary"
      icon={isCopied ? IconClipboardCheck : IconClipboard}
      onClick={() => void copy({ t, onCopied: () => setCopied(true) })}
    >
      {t(`copy_${what}`)}
    </SivoButton>
  )
}
