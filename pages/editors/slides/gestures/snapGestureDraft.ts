/*
 * Resolves a gesture once as the pointer has it, to see which lines it comes near, and a second
 * time with the pull towards them added.
 */
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import { alignmentShift, gestureAlignment } from "./alignment.ts"
import type { Delta, Gesture, Modifiers, Placement } from "./Gesture.ts"
import { resolveGestureDraft } from "./resolveGestureDraft.ts"

/** Where the grabbed element would lie, pulled onto the lines that are near. */
export function snapGestureDraft(
  gesture: Gesture,
  delta: Delta,
  slide: Pick<SlideState, "width" | "height" | "elements">,
  radius: number,
  modifiers: Modifiers
): Placement {
  const draft = resolveGestureDraft(gesture, delta, modifiers)
  const alignment = modifiers.snap ? gestureAlignment(gesture, draft, slide) : null
  if (!alignment) return draft
  // The shift goes into the delta, not the finished placement, so the modifiers hold for the
  // pulled result too.
  const shift = alignmentShift(alignment, radius)
  const pulled = { x: delta.x + shift.x, y: delta.y + shift.y }
  return resolveGestureDraft(gesture, pulled, modifiers)
}
