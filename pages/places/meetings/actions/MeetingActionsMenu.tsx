/*
 * Offers to rename or delete a meeting from a menu, with room for a caller's items in between. A
 * new title goes to the recorder on this computer, to the service or to both, depending on where
 * the meeting is known. Deleting, with its question beforehand, is left to useAskToDeleteMeeting,
 * which receives the props this menu doesn't take for itself.
 */
import { useState, type ReactNode } from "react"
import type { RecordingRpcs } from "#shared/desktop/recording/rpc.ts"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { MeetingSummary } from "#shared/records/meetings/meetingDetails.ts"
import {
  IconDots,
  IconPencil,
  IconTrash,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuTrigger,
  type SivoButtonProps
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useRpcRuntime } from "../../../base/rpc/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { RenameMeetingDialog } from "../page/RenameMeetingDialog.tsx"
import { useChangeMeeting } from "../page/useChangeMeeting.ts"
import { useAskToDeleteMeeting, type MeetingToDelete } from "./useAskToDeleteMeeting.tsx"

export interface MeetingActionsMenuProps extends MeetingToDelete {
  readonly meeting: Pick<MeetingSummary, "id" | "status" | "userTitle">
  /** This computer records it at the moment: it can't be deleted before its end. */
  readonly isRecordedHere: boolean
  readonly variant?: SivoButtonProps["variant"]
  /** Further items, between the two. */
  readonly children?: ReactNode
}

/** What can be done with a meeting as a whole. */
export function MeetingActionsMenu({
  isRecordedHere,
  variant = "ghost",
  children,
  ...toDelete
}: MeetingActionsMenuProps) {
  const t = useTranslations("Meetings")
  const { meeting, title, saveState } = toDelete
  const change = useChangeMeeting(meeting)
  const askToDelete = useAskToDeleteMeeting(toDelete)
  const runtime = useRpcRuntime<typeof RecordingRpcs>()
  // Held beside the menu, and the dialog is rendered outside of it, so renaming doesn't depend on
  // the menu staying open.
  const [isRenaming, setRenaming] = useState(false)
  const rename = (next: string): void => {
    // Just the lengths of the titles are tracked, not their words. A meeting without a title of
    // the user's counts as 0.
    track(TrackingEventName.MEETING_UPDATE_TITLE, {
      meeting_id: meeting.id,
      original_title_length: meeting.userTitle?.length ?? 0,
      new_title_length: next.length
    })
    // Compared with false on purpose: without a saveState the meeting counts as known to the
    // service.
    const isOnlyHere = saveState?.isKnownToService === false
    // Recorded here and known to the service, the title goes both ways. Known to this computer
    // alone, it goes to the recorder and not to the service. Otherwise the service alone gets it.
    if (isRecordedHere || isOnlyHere) {
      void runtime.command("recording.setTitle", { meetingId: meeting.id, title: next })
    }
    if (!isOnlyHere) change({ title: next, isKeptHere: isRecordedHere })
  }
  return (
    <>
      <SivoDropdownMenu>
        <SivoDropdownMenuTrigger asChild>
          <SivoButton
            variant={variant}
            mode="icon-only"
            icon={IconDots}
            aria-label={t("actions", { title })}
          />
        </SivoDropdownMenuTrigger>
        <SivoDropdownMenuContent align="end">
          <SivoDropdownMenuItem icon={IconPencil} onClick={() => setRenaming(true)}>
            {t("rename")}
          </SivoDropdownMenuItem>
          {children}
          {!isRecordedHere && (
            <>
              <SivoDropdownMenuSeparator />
              <SivoDropdownMenuItem icon={IconTrash} isDestructive onClick={askToDelete}>
                {t("delete")}
              </SivoDropdownMenuItem>
            </>
          )}
        </SivoDropdownMenuContent>
      </SivoDropdownMenu>
      {isRenaming && (
        <RenameMeetingDialog title={title} onRename={rename} onClose={() => setRenaming(false)} />
      )}
    </>
  )
}
