/*
 * Draws one dot for each step and presents the row to assistive technology as a single image with
 * a label; the dots themselves are hidden from it.
 */
import { cn } from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import { STEPS } from "./steps.ts"

/** How far the introduction has come. */
export function ProgressDots({ activeStepIndex }: { readonly activeStepIndex: number }) {
  const t = useTranslations("Chat")
  // The index counts from 0 and the label from 1: index 0 colours the first dot and is read as
  // step 1.
  return (
    <div
      role="img"
      aria-label={t("oska.chat_work_unification_modal.progress", {
        current: activeStepIndex + 1,
        total: STEPS.length
      })}
      className="flex gap-1.5"
    >
      {STEPS.map((step, index) => (
        <span
          key={step}
          aria-hidden
          className={cn(
            "size-1.75 rounded-full transition-colors",
            index === activeStepIndex ? "bg-primary" : "bg-state-pressed"
          )}
        />
      ))}
    </div>
  )
}
