import { useState } from "react"
import type { RecordingRpcs } from "#shared/desktop/recording/rpc.ts"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { MeetingDetails } from "#shared/records/meetings/meetingDetails.ts"
import { MEETING_NOTES_PATH, type MeetingTab } from "#shared/records/meetings/meetingPaths.ts"
import {
  copyTextToClipboard,
  IconCopy,
  IconDots,
  IconDownload,
  IconPencil,
  IconTrash,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuTrigger,
  toast,
  useSivoConfirmDialog
} from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { useRpcRuntime } from "../../../base/rpc/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { apiWithoutReact, procedureUtils, queryClient } from "../../../service/query/index.ts"
import { getMeetingDate } from "../list/groupMeetingsByDate.ts"
import { stripSummaryCitationLinks } from "../summary/stripSummaryCitationLinks.ts"
import { downloadTranscript } from "../transcript/downloadTranscript.ts"
import { useSpeakerLabels } from "../transcript/useSpeakerLabels.ts"
import { writeTranscript } from "../transcript/writeTranscript.ts"
import { RenameMeetingDialog } from "./RenameMeetingDialog.tsx"

interface MeetingActionsProps {
  readonly meeting: MeetingDetails
  readonly title: string
  /** Which is what "Copy" takes. */
  readonly tab: MeetingTab
  readonly onRename: (title: string) => void
}

/** What can be done with a meeting as a whole. */
export function MeetingActions({ meeting, title, tab, onRename }: MeetingActionsProps) {
  const t = useTranslations("Meetings")
  const format = useFormatter()
  const labels = useSpeakerLabels()
  const askToDelete = useAskToDelete(meeting)
  const [isRenaming, setRenaming] = useState(false)
  const { id, userTitle, summary, transcript } = meeting
  const copy = async () => {
    const text =
      tab === "summary"
        ? stripSummaryCitationLinks(summary ?? "")
        : writeTranscript(transcript ?? [], labels)
    if (await copyTextToClipboard(text)) toast.success(t("copied"))
    else toast.error(t("copy_failed"))
  }
  const download = () => {
    const date = getMeetingDate(meeting)
    downloadTranscript({
      transcript: transcript ?? [],
      labels,
      title,
      date: date ? format.dateTime(date, { dateStyle: "medium" }) : ""
    })
  }
  const rename = (next: string) => {
    track(TrackingEventName.MEETING_UPDATE_TITLE, {
      meeting_id: id,
      original_title_length: userTitle?.length ?? 0,
      new_title_length: next.length
    })
    onRename(next)
  }
  return (
    <>
      <SivoButton variant="secondary" icon={IconCopy} onClick={() => void copy()}>
        {t("copy")}
      </SivoButton>
      <SivoDropdownMenu>
        <SivoDropdownMenuTrigger asChild>
          <SivoButton
            variant="secondary"
            mode="icon-only"
            icon={IconDots}
            aria-label={t("actions")}
            title={t("actions")}
          />
        </SivoDropdownMenuTrigger>
        <SivoDropdownMenuContent>
          <SivoDropdownMenuItem icon={IconPencil} onClick={() => setRenaming(true)}>
            {t("rename")}
          </SivoDropdownMenuItem>
          {transcript && (
            <SivoDropdownMenuItem icon={IconDownload} onClick={download}>
              {t("download")}
            </SivoDropdownMenuItem>
          )}
          <SivoDropdownMenuSeparator />
          <SivoDropdownMenuItem icon={IconTrash} isDestructive onClick={askToDelete}>
            {t("delete")}
          </SivoDropdownMenuItem>
        </SivoDropdownMenuContent>
      </SivoDropdownMenu>
      {isRenaming && (
        <RenameMeetingDialog title={title} onRename={rename} onClose={() => setRenaming(false)} />
      )}
    </>
  )
}

function useAskToDelete({ id, status }: MeetingDetails): () => void {
  const t = useTranslations("Meetings")
  const { confirm } = useSivoConfirmDialog()
  const { replace } = useAppNavigationActions()
  const runtime = useRpcRuntime<typeof RecordingRpcs>()
  const remove = async () => {
    track(TrackingEventName.MEETING_DELETE, { meeting_id: id, status })
    await apiWithoutReact.meetingNotes.deleteMeeting.mutate({ id })
    // What this computer hasn't saved yet would bring it back.
    void runtime.command("recording.discard", { meetingId: id })
    replace(MEETING_NOTES_PATH)
    await queryClient.invalidateQueries({ queryKey: procedureUtils.meetingNotes.pathKey() })
  }
  return () =>
    confirm({
      title: t("delete_title"),
      description: t("delete_description"),
      confirm: {
        label: t("delete"),
        isDestructive: true,
        onClick: () => remove().catch(() => void toast.error(t("delete_failed")))
      }
    })
}
