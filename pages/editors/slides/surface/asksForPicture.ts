import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"

/** In slide units. */
const TOLERANCE = 1
const SIDES = ["x", "y", "width", "height"] as const

/** Whether it is a place for a picture that none fills yet. */
export function asksForPicture(
  { placeholderPrompt, bounds }: ElementState,
  { elements }: Pick<SlideState, "elements">
): boolean {
  if (placeholderPrompt?.content !== "picture" || !bounds) return false
  return !elements.some(
    ({ kind, bounds: there }) =>
      kind === "image" &&
      there !== null &&
      SIDES.every((side) => Math.abs(there[side] - bounds[side]) < TOLERANCE)
  )
}
