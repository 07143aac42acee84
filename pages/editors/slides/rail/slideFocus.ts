import type {
  IntentOf,
  PresentationIntent
} from "#shared/records/presentations/PresentationIntent.ts"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"

/** Changes which slides there are, or their order. */
export type SlideIntent = IntentOf<
  Exclude<
    Extract<PresentationIntent["kind"], `slide.${string}`>,
    "slide.background" | "slide.notes"
  >
>

type Slides = readonly Pick<SlideState, "slideId">[]

/** The slide that a change starts from. */
export function addressedSlideId(intent: SlideIntent): string | null {
  switch (intent.kind) {
    case "slide.add":
    case "slide.paste":
      return intent.afterSlideId
    case "slide.duplicateMany":
    case "slide.deleteMany":
    case "slide.moveMany":
      return intent.slideIds[0] ?? null
    default:
      return intent.slideId
  }
}

/** The number of the slide to go on with. Null when the one that was addressed is gone. */
export function presentationSlideFocusAfter(
  intent: SlideIntent,
  slidesBefore: Slides
): number | null {
  const addressed = addressedSlideId(intent)
  const slideNumber = slidesBefore.findIndex(({ slideId }) => slideId === addressed) + 1
  if (slideNumber === 0) return null
  switch (intent.kind) {
    case "slide.delete":
      return Math.min(slideNumber, slidesBefore.length - 1)
    case "slide.deleteMany":
      return Math.min(slideNumber, slidesBefore.length - intent.slideIds.length)
    case "slide.move":
    case "slide.moveMany":
      return intent.toSlideNumber
    default:
      return slideNumber + 1
  }
}

/** The number that is read out: of a deleted slide the one that it had. */
export function announcedSlideNumber(
  intent: SlideIntent,
  focusSlideNumber: number,
  slidesBefore: Slides
): number {
  return intent.kind === "slide.delete"
    ? slidesBefore.findIndex(({ slideId }) => slideId === intent.slideId) + 1
    : focusSlideNumber
}
