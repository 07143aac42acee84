/*
 * Draws one alert for each meeting whose save isn't running at the moment, with a button that asks
 * the recorder to try again by meeting id.
 */
import type { MeetingSaveState, RecordingRpcs } from "#shared/desktop/recording/rpc.ts"
import { SivoAlert } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useRpcRuntime } from "../../../base/rpc/index.ts"

/** Meetings that are safe on this computer, and that the service doesn't know as a whole yet. */
export function UnsavedMeetings({
  saveStates
}: {
  readonly saveStates: readonly MeetingSaveState[]
}) {
  const t = useTranslations("Meetings.unsaved")
  const runtime = useRpcRuntime<typeof RecordingRpcs>()
  // A meeting that is being saved is left out, so its alert goes while a retry runs. Without a
  // failure reason the text is that of being offline, and an empty list draws nothing.
  return saveStates
    .filter(({ status }) => status !== "saving")
    .map(({ meetingId, title, failureReason }) => (
      <SivoAlert key={meetingId} title={title ?? t("untitled")}>
        {t(failureReason ?? "offline")}
        <SivoAlert.PrimaryAction
          onClick={() => void runtime.command("recording.retrySave", { meetingId })}
        >
          {t("retry")}
        </SivoAlert.PrimaryAction>
      </SivoAlert>
    ))
}
