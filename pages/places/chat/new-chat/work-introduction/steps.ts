/*
 * Holds the ordered steps of the introduction and finds the translated description for one of
 * them.
 */
import type { useTranslations } from "../../../../base/i18n/index.ts"

/** What the introduction tells, in its order. */
export const STEPS = ["intro", "work", "code"] as const
export type WorkIntroductionStep = (typeof STEPS)[number]

/**
 * Takes any string: whatever is neither intro nor work gets the text of code.
 */
export function getFeatureStepDescription(
  t: ReturnType<typeof useTranslations<"Chat">>,
  step: string
): string {
  if (step === "intro") return t("oska.work_tab_introduction_modal.steps.intro.description")
  if (step === "work") return t("oska.work_tab_introduction_modal.steps.work.description")
  return t("oska.work_tab_introduction_modal.steps.code.description")
}
