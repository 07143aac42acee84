import type { RecorderState } from "#shared/desktop/recording/states.ts"
import { IconCheck } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { formatSummaryCitationTimestamp } from "../formatSummaryCitationTimestamp.ts"
import type { LivePillStatus } from "./listPill.ts"
import { isUnderWay, type DesktopRecording } from "./useDesktopRecordingControls.ts"

/** Of a meeting that another device records, the service tells no more than its status. */
const statesOfOthers = {
  joining: "starting",
  recording: "recording",
  processing: "finalizing",
  completed: "success"
} as const satisfies Record<LivePillStatus, RecorderState>

interface RecordingStatusProps {
  readonly status: LivePillStatus
  /** Null for a meeting that this computer doesn't record. */
  readonly recording: Pick<DesktopRecording, "state" | "seconds" | "liveStream"> | null
}

/** What becomes of a recording at the moment, and how long it is. */
export function RecordingStatus({ status, recording }: RecordingStatusProps) {
  const t = useTranslations("recorder.states")
  const isOver = status === "completed"
  const state = (!isOver && recording?.state) || statesOfOthers[status]
  const isListening = state === "recording" || state === "reconnecting"
  const { seconds } = recording ?? {}
  return (
    <>
      {isListening && <span className="size-2 shrink-0 rounded-full bg-ribbon" />}
      {isOver && <IconCheck className="size-4 shrink-0 text-success" />}
      <span role="status">{t(getShownState(state, recording?.liveStream))}</span>
      {seconds !== undefined && isUnderWay({ state }) && (
        <span className="text-muted tabular-nums">
          {formatSummaryCitationTimestamp({ seconds, shouldUseHours: seconds >= 3600 })}
        </span>
      )}
    </>
  )
}

/** The sound is recorded also while its words can't come. */
function getShownState(state: RecorderState, liveStream: DesktopRecording["liveStream"] = null) {
  if (state !== "recording") return state
  if (liveStream === "reconnecting") return liveStream
  return liveStream === "unavailable" ? "live_transcript_unavailable" : state
}
