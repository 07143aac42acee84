import type { MeetingSaveState, RecordingRpcs } from "#shared/desktop/recording/rpc.ts"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { MeetingSummary } from "#shared/records/meetings/meetingDetails.ts"
import { toast, useSivoConfirmDialog } from "../../../base/design-system/index.ts"
import { valueOrThrow } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useRpcRuntime } from "../../../base/rpc/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { apiWithoutReact, extractProcedureErrorDetails } from "../../../service/query/index.ts"
import { removeListedMeeting } from "../list/editListedMeetings.ts"
import { refreshMeetings } from "../meetingChanges.ts"

export interface MeetingToDelete {
  readonly meeting: Pick<MeetingSummary, "id" | "status">
  /** As people see it. */
  readonly title: string
  /** What this computer still has of it. */
  readonly saveState?: MeetingSaveState | undefined
  readonly onDeleted?: (() => void) | undefined
}

/** Deletes a meeting for good: at the service, and what this computer hasn't saved yet. */
export function useAskToDeleteMeeting({
  meeting: { id, status },
  title,
  saveState,
  onDeleted
}: MeetingToDelete): () => void {
  const t = useTranslations("Meetings")
  const { confirm } = useSivoConfirmDialog()
  const runtime = useRpcRuntime<typeof RecordingRpcs>()
  const remove = async (): Promise<void> => {
    track(TrackingEventName.MEETING_DELETE, { meeting_id: id, status })
    const discard = () => valueOrThrow(runtime.command("recording.discard", { meetingId: id }))
    if (saveState?.isKnownToService === false) {
      await discard()
      // A start that was on its way may have arrived after all. Nobody has to wait for that.
      deleteAtService(id).catch(() => {})
    } else {
      await deleteAtService(id)
      // What this computer hasn't saved yet would bring it back.
      await discard()
    }
    removeListedMeeting(id)
    onDeleted?.()
    void refreshMeetings()
  }
  return () =>
    confirm({
      title: t("delete_title"),
      description: (
        <>
          <bdi className="line-clamp-2 font-medium wrap-anywhere text-default">{title}</bdi>
          {t("delete_description")}
        </>
      ),
      confirm: {
        label: t("delete"),
        isDestructive: true,
        onClick: () => remove().catch(() => void toast.error(t("delete_failed")))
      }
    })
}

async function deleteAtService(id: string): Promise<void> {
  const { deleteMeeting, getMeeting } = apiWithoutReact.meetingNotes
  try {
    await deleteMeeting.mutate({ id })
  } catch (error) {
    // Another window was faster, or it never got there.
    if (isUnknown(error)) return
    // Only the answer may have been lost.
    const isKept = await getMeeting.query({ id }).then(
      () => true,
      (refusal: unknown) => !isUnknown(refusal)
    )
    if (isKept) throw error
  }
}

const isUnknown = (error: unknown): boolean =>
  extractProcedureErrorDetails(error)?.code === "NOT_FOUND"
