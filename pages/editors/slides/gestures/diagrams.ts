import type { SlidePoint } from "#shared/records/presentations/choices.ts"
import type { ElementState } from "#shared/records/presentations/PresentationState.ts"
import { isInside } from "../surface/slidePlaces.ts"
import type { LineEnds, Placement } from "./Gesture.ts"

/** Of an arrow that belongs to a diagram; null for everything else. */
export const diagramEndsOf = ({ diagram }: ElementState): LineEnds | null =>
  diagram?.part === "edge" ? diagram.ends : null

/** The box of the same diagram that an arrow's end was dropped on. One that it has already doesn't count. */
export function diagramBoxAt(
  { diagram: arrow }: ElementState,
  point: SlidePoint,
  elements: readonly ElementState[],
  placementFor: (element: ElementState) => Placement | null
): ElementState | undefined {
  if (arrow?.part !== "edge") return undefined
  const box = elements.findLast((element) => {
    const { diagram } = element
    const placement = placementFor(element)
    return (
      diagram?.part === "node" &&
      diagram.diagramId === arrow.diagramId &&
      placement !== null &&
      isInside(placement, point)
    )
  })
  return box && !arrow.boxes.includes(box.elementId) ? box : undefined
}
