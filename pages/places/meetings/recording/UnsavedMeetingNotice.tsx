import type { MeetingSaveState } from "#shared/desktop/recording/rpc.ts"
import { SivoAlert } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { saveAgain } from "./saveAgain.ts"
import type { DesktopRecordingControls } from "./useDesktopRecordingControls.ts"

interface UnsavedMeetingNoticeProps {
  readonly saveState: MeetingSaveState
  readonly recording: Pick<DesktopRecordingControls, "retryMeetingSave">
}

/** On the page of a meeting that is safe on this computer, and that the service doesn't have as a whole. */
export function UnsavedMeetingNotice({ saveState, recording }: UnsavedMeetingNoticeProps) {
  const t = useTranslations("Meetings.unsaved")
  return (
    <SivoAlert title={t("title")}>
      {t(saveState.failureReason ?? "offline")}
      <SivoAlert.PrimaryAction onClick={() => saveAgain(saveState, recording)}>
        {t("retry")}
      </SivoAlert.PrimaryAction>
    </SivoAlert>
  )
}
