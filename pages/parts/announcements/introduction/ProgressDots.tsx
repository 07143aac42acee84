/*
 * Shows the dots for the steps and words the same progress for those who cannot see them.
 */
import { StepDots } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { STEPS } from "./steps.ts"

/** How far the introduction has come. */
export function ProgressDots({ activeStepIndex }: { readonly activeStepIndex: number }) {
  const t = useTranslations("Chat.oska.chat_work_unification_modal")
  // The index counts from 0 and the label from 1, so index 0 reads as step 1 of 3.
  return (
    <StepDots
      count={STEPS.length}
      activeIndex={activeStepIndex}
      label={t("progress", { current: activeStepIndex + 1, total: STEPS.length })}
    />
  )
}
