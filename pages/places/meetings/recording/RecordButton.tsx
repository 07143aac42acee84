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

/** Begins a recording, or ends the one that runs. */
export function RecordButton({ recording }: { readonly recording: Recording }) {
  const t = useTranslations("Meetings.recording")
  const runtime = useRpcRuntime<typeof RecordingRpcs>()
  const fail = () => void toast.error(t("refused.failed"))
  const start = async () => {
    const refusal = await valueOrThrow(runtime.command("recording.start", {}))
    if (refusal && refusal !== "already_recording") toast.error(t(`refused.${refusal}`))
  }
  if (!isUnderWay(recording)) {
    return (
      <SivoButton icon={IconMicrophone} onClick={() => void start().catch(fail)}>
        {t("start")}
      </SivoButton>
    )
  }
  const time = formatMeetingTime(recording.seconds, recording.seconds >= 3600)
  return (
    <SivoButton
      variant="secondary"
      icon={IconMediaStop}
      onClick={() => void valueOrThrow(runtime.command("recording.stop")).catch(fail)}
    >
      {t("stop", { time })}
    </SivoButton>
  )
}
