/*
 * Plans the lines of a slide's diagrams for boxes at their dragged places and answers with routes
 * alone, without editing the document. The dragged frames are joined to their shapes, widened by
 * movedFrames, and handed to planDiagrams.
 */
import type { DiagramRoute, EditorRequests } from "#shared/records/presentations/editorMessages.ts"
import { hasArrow } from "../hasArrow.ts"
import { elementIdOf, requireShape, requireSlide } from "../targets.ts"
import { boundsOf, frameOf } from "../units.ts"
import { movedFrames } from "./moveWithDiagrams.ts"
import { centreOf, type DiagramContext, planDiagrams } from "./planDiagrams.ts"

/** How a diagram's lines would run, for who is still dragging one of its boxes. */
export async function routeDrag(
  context: DiagramContext,
  { slideId, moved }: EditorRequests["routeDiagrams"]["ask"]
): Promise<readonly DiagramRoute[]> {
  const { document } = context
  const slide = requireSlide(document, slideId)
  const moves = moved.map(({ elementId, frame }) => ({
    ...requireShape(document, { slideId, elementId }),
    ...frameOf(frame)
  }))
  const change = { moved: movedFrames(document, slide, moves) }
  const planned = await planDiagrams(context, slide, change)
  return planned.flatMap(({ edge: { shape }, route, label }): DiagramRoute[] => {
    // An edge that got no route is left out of the answer.
    if (!route) return []
    const { headEnd, tailEnd } = shape.outline ?? {}
    // A label is told by how far it goes: a centre now at x 100 that belongs at 130 gives 30.
    const from = label && centreOf(boundsOf(label.frame))
    return [
      {
        elementId: elementIdOf(slideId, shape),
        route,
        arrows: { head: hasArrow(headEnd), tail: hasArrow(tailEnd) },
        ...(from && { label: { x: label.to.x - from.x, y: label.to.y - from.y } })
      }
    ]
  })
}
