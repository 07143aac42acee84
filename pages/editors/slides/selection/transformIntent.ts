/*
 * Turns the placements that a drag has produced into the one intent that changes the deck. A
 * single line is sent by its ends, everything else as a list of transforms.
 */
import type { PresentationIntent } from "#shared/records/presentations/PresentationIntent.ts"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import { FREE_LINE, type Handle, type Placement } from "../gestures/Gesture.ts"
import { targetOf } from "../session/targetOf.ts"

/** Puts elements where they were dragged. A line on its own keeps to what its ends hang on. */
export function transformIntent(
  slide: SlideState,
  placements: ReadonlyMap<string, Placement>,
  kind: Handle["kind"]
): PresentationIntent {
  const all = Array.from(placements, ([elementId, placement]) => ({
    target: targetOf(slide, { elementId }),
    placement
  }))
  const [first, ...others] = all
  // Among several elements a line is moved by its bounds like the others, and its ends aren't
  // sent.
  if (first?.placement.lineEnds && others.length === 0) {
    const { lineEnds: ends, lineConnections: connections = FREE_LINE } = first.placement
    return { kind: "connector.setEnds", target: first.target, ends, connections }
  }
  return {
    kind: "shape.transform",
    transforms: all.map(({ target, placement: { bounds: transform, rotation } }) =>
      kind === "rotate" ? { target, transform, rotation } : { target, transform }
    )
  }
}
