/*
 * Joins a start button and the microphone picker into one group, so that the choice can be made
 * before the recording begins.
 */
import {
  IconChevronDownSm,
  IconMicrophone,
  SivoButton,
  SivoButtonGroup
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { MeetingMicPicker } from "./MeetingMicPicker.tsx"
import type { StartRecording } from "./useStartRecording.ts"

/** Begins a recording, with the microphone that is chosen beside it. */
export function RecordButton({ onStart }: { readonly onStart: StartRecording }) {
  const t = useTranslations("Meetings.recording")
  // onStart is wrapped in a function so that the click event isn't handed to it as an argument.
  return (
    <SivoButtonGroup variant="primary">
      <SivoButton icon={IconMicrophone} onClick={() => onStart()}>
        {t("start")}
      </SivoButton>
      <MeetingMicPicker icon={IconChevronDownSm} />
    </SivoButtonGroup>
  )
}
