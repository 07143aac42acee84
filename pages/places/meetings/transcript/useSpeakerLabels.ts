import { useMemo } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { SpeakerLabels } from "./getDisplayedSpeakerName.ts"

export function useSpeakerLabels(): SpeakerLabels {
  const t = useTranslations("Meetings.transcript_reader")
  return useMemo(
    () => ({
      user: t("audio_in_label"),
      others: t("audio_out_label"),
      getDiarized: (speakerNumber) => t("diarized_speaker_label", { speakerNumber })
    }),
    [t]
  )
}
