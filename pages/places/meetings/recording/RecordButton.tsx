import type { RecordingRpcs } from "#shared/desktop/recording/rpc.ts"
import {
  IconMediaStop,
  IconMicrophone,
  SivoButton,
  toast
} from "../../../base/design-system/index.ts"
import { valueOrThrow } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useRpcRuntime } from "../../../base/rpc/index.ts"
import { formatMeetingTime } from "../formatMeetingTime.ts"
import { isUnderWay, type Recording } from "./useRecording.ts"
import type { StartRecording } from "./useStartRecording.ts"

interface RecordButtonProps {
  readonly recording: Recording
  readonly onStart: StartRecording
}

/** Begins a recording, or ends the one that runs. */
export function RecordButton({ recording, onStart }: RecordButtonProps) {
  const t = useTranslations("Meetings.recording")
  const runtime = useRpcRuntime<typeof RecordingRpcs>()
  if (!isUnderWay(recording)) {
    return (
      <SivoButton icon={IconMicrophone} onClick={() => onStart()}>
        {t("start")}
      </SivoButton>
    )
  }
  const time = formatMeetingTime(recording.seconds, recording.seconds >= 3600)
  const stop = () =>
    void valueOrThrow(runtime.command("recording.stop")).catch(() => toast.error(t("not_ended")))
  return (
    <SivoButton variant="secondary" icon={IconMediaStop} onClick={stop}>
      {t("stop", { time })}
    </SivoButton>
  )
}
