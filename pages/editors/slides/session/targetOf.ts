import type { ElementTarget } from "#shared/records/presentations/choices.ts"
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"

/** How changes name an element. */
export const targetOf = (
  { slideId, slideNumber }: Pick<SlideState, "slideId" | "slideNumber">,
  { elementId }: Pick<ElementState, "elementId">
): ElementTarget => ({ slideId, slideNumber, elementId })
