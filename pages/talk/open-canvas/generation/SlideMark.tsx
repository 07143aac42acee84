/*
 * Draws a small round badge in the corner of a slide: a spinner, a warning sign or a check. A
 * single state, worked out from the slide's number and the build progress, picks the icon and also
 * ends the translation key of the label and tooltip.
 */
import type { PresentationBuildProgress } from "#shared/records/chat/index.ts"
import { IconCheck, IconTriangleWarning, SivoLoader } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

interface SlideMarkProps {
  readonly slideNumber: number
  readonly progress: PresentationBuildProgress
}

/** How far the assistant is with one slide. Nothing where there is nothing to say. */
export function SlideMark({ slideNumber, progress }: SlideMarkProps) {
  const t = useTranslations("Chat.canvas.presentation")
  const state = stateOf(slideNumber, progress)
  if (!state) return null
  return (
    <span
      role="img"
      aria-label={t(`slide_${state}`)}
      title={t(`slide_${state}`)}
      className="absolute end-1 top-1 flex size-4 items-center justify-center rounded-full bg-card text-muted shadow-control"
    >
      {state === "current" ? (
        <SivoLoader size="sm" />
      ) : state === "warned" ? (
        <IconTriangleWarning className="size-3 text-warning" />
      ) : (
        <IconCheck className="size-3" />
      )}
    </span>
  )
}

function stateOf(
  slideNumber: number,
  { currentSlide, reviewedSlides, warnedSlides }: PresentationBuildProgress
) {
  // The slide being worked on comes first: with currentSlide 5 and warnedSlides [2, 5], slide 5
  // spins and slide 2 warns.
  if (slideNumber === currentSlide) return "current"
  // Asked before the reviewed ones, so a slide in both lists doesn't get the check.
  if (warnedSlides.includes(slideNumber)) return "warned"
  return reviewedSlides.includes(slideNumber) ? "reviewed" : null
}
