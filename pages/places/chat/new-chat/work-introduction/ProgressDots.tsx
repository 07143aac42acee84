/*
 * Draws one dot for each step of the introduction and marks the current one. The index counts from
 * zero but the label from one, so index 0 is announced as step 1.
 */
import { StepDots } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { STEPS } from "./steps.ts"

/** How far the introduction has come. */
export function ProgressDots({ activeStepIndex }: { readonly activeStepIndex: number }) {
  const t = useTranslations("Chat.oska.work_tab_introduction_modal")
  return (
    <StepDots
      count={STEPS.length}
      activeIndex={activeStepIndex}
      activeClassName="bg-[#ff4f18]"
      label={t("progress", { current: activeStepIndex + 1, total: STEPS.length })}
    />
  )
}
