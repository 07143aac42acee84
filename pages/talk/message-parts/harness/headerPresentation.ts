/*
 * Decides which words and which loader a header shows for a summary of steps. The duration is
 * formatted beforehand and handed in as text, so choosing a presentation needs no locale.
 */
import { formatDuration, type TaskLoaderVariant } from "../../../base/design-system/index.ts"
import {
  getHarnessStepsDurationMs,
  type HarnessStep,
  type HarnessSummary,
  type TranslatedString
} from "../../steps/index.ts"
import { formatHarnessSummaryStateLabel } from "./formatHarnessSummaryStateLabel.ts"

export interface HeaderPresentation {
  readonly label: TranslatedString
  readonly loaderVariant?: TaskLoaderVariant | undefined
}

/** How an answer looks of which nothing is there yet. */
export const optimisticPresentation: HeaderPresentation = {
  label: (t) => t("Chat.tool.summary.state.thinking"),
  loaderVariant: "thinking"
}

/** Such as "9s" or "1m 15s". */
export function getHarnessStepsDuration(
  steps: readonly HarnessStep[],
  locale: string
): string | null {
  const ms = getHarnessStepsDurationMs(steps)
  // Compared with null and not by truthiness, so that a duration of 0 ms is still formatted.
  return ms === null ? null : formatDuration(ms, locale)
}

export function getHeaderPresentation({
  duration,
  optimisticPresentation,
  summary,
  thinkingLabel,
  waitingLabel
}: {
  readonly duration: string | null
  readonly optimisticPresentation: HeaderPresentation
  readonly summary: HarnessSummary
  readonly thinkingLabel?: TranslatedString | undefined
  readonly waitingLabel?: TranslatedString | undefined
}): HeaderPresentation {
  const { state, loaderVariant } = summary
  // Without a waiting label this state falls through to the general label at the end.
  if (state === "waiting_for_connection" && waitingLabel) {
    return { label: waitingLabel, loaderVariant }
  }
  // While thinking, the loader comes from the optimistic presentation and not from the summary;
  // only the label can be replaced.
  if (state === "thinking") {
    return { ...optimisticPresentation, label: thinkingLabel ?? optimisticPresentation.label }
  }
  return {
    label: formatHarnessSummaryStateLabel(summary, duration),
    loaderVariant
  }
}
