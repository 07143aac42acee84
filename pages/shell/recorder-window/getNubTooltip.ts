/*
 * Builds the tooltip's text from parts that are already translated and formatted, adding the time
 * or a note where the state calls for it.
 */
import type { PillState } from "#shared/desktop/recording/states.ts"
import type { useTranslations } from "../../base/i18n/index.ts"

/** What there is to say beside the nub. */
export function getNubTooltip({
  state,
  label,
  time,
  t
}: {
  readonly state: PillState
  /** The state's name. */
  readonly label: string
  readonly time: string
  readonly t: ReturnType<typeof useTranslations<"recorder">>
}): string {
  switch (state) {
    case "recording":
      return `${label} ${time} · ${t("actions.openTranscript")}`
    // The recording goes on in these states, so the text says so and gives the time.
    case "reconnecting":
    case "live_transcript_unavailable":
      return `${label} · ${t("redesign.stillRecording")} ${time}`
    case "max_duration_reached":
      return `${label} · ${t("redesign.saved")}`
    // The name alone, without the time.
    default:
      return label
  }
}
