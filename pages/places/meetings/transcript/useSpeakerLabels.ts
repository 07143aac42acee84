/*
 * Gives the translated names for speakers whom nobody has named, as one object that stays the same
 * until the translation function changes.
 */
import { useMemo } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { SpeakerLabels } from "./getDisplayedSpeakerName.ts"

export function useSpeakerLabels(): SpeakerLabels {
  const t = useTranslations("Meetings.transcript_reader")
  return useMemo(
    () => ({
      audioInLabel: t("audio_in_label"),
      audioOutLabel: t("audio_out_label"),
      getDiarizedSpeakerLabel: (speakerNumber) => t("diarized_speaker_label", { speakerNumber })
    }),
    [t]
  )
}
