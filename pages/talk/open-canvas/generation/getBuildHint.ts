/*
 * Turns a progress report into one translated line, and a kind that tells a plain status from a
 * warning. A missing report and a lost connection are settled first, then layout warnings; what is
 * left gets the text of its stage.
 */
import type { PresentationBuildProgress } from "#shared/records/chat/index.ts"
import type { useTranslations } from "../../../base/i18n/index.ts"

export interface BuildHint {
  readonly kind: "status" | "warning"
  readonly text: string
}

type Texts = ReturnType<typeof useTranslations<"Chat.canvas.presentation">>

/** What the assistant is doing with a presentation. Null before it has said anything. */
export function getBuildHint(progress: PresentationBuildProgress | null, t: Texts): BuildHint {
  if (!progress) return { kind: "status", text: t("generating") }
  const { stage, isRevising, currentSlide, warnedSlides, isReconnecting } = progress
  if (isReconnecting) return { kind: "status", text: t("build_reconnecting") }
  const count = warnedSlides.length
  // Warnings wait until no slide is being looked at. Outside the review they show only in a
  // revision: a first write with warnedSlides [2] keeps its status.
  if (count > 0 && currentSlide === null && (stage === "review" || isRevising)) {
    return { kind: "warning", text: t("build_layout_warning", { count }) }
  }
  return { kind: "status", text: getNowText(progress, t) }
}

export function getNowText(
  { stage, isRevising, currentSlide, slideCount }: PresentationBuildProgress,
  t: Texts
): string {
  switch (stage) {
    case "write":
      return t(isRevising ? "build_now_revise" : "build_now_write")
    case "review":
      // The text with numbers needs both of them; if either is null, the plain one stands in.
      return currentSlide !== null && slideCount !== null
        ? t("build_now_review_slide", { current: currentSlide, total: slideCount })
        : t("build_now_review")
    default:
      // The stage ends the key, so "plan" reads build_now_plan.
      return t(`build_now_${stage}`)
  }
}
