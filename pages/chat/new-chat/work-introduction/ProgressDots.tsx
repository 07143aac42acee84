/*
 * Shows one dot for each step of the introduction and colours the current one.
 */
import { cn } from "../../../design-system/index.ts"
import { useTranslations } from "../../../i18n/index.ts"
import { STEPS } from "./steps.ts"

/** How far the introduction has come. */
export function ProgressDots({ activeStepIndex }: { readonly activeStepIndex: number }) {
  const t = useTranslations("Chat.oska.work_tab_introduction_modal")
  // Screen readers get a single image with a sentence in place of the dots. The index counts from
  // 0, so index 0 is read as step 1.
  return (
    <div
      role="img"
      aria-label={t("progress", { current: activeStepIndex + 1, total: STEPS.length })}
      className="flex gap-1.5"
    >
      {STEPS.map((step, index) => (
        <span
          key={step}
          aria-hidden
          className={cn(
            "size-1.75 rounded-full transition-colors",
            index === activeStepIndex ? "bg-[#ff4f18]" : "bg-state-pressed"
          )}
        />
      ))}
    </div>
  )
}
