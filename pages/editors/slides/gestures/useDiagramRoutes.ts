/*
 * Redraws the arrows of diagrams in the mounted slide while a gesture runs, by changing the SVG
 * nodes directly. A dragged arrow end is drawn at once from the draft. Dragged boxes are sent to
 * the session, and the routes are drawn when they come back. Each change leaves a function that
 * undoes it in a map keyed by node, and these run once there is no gesture and nothing is held.
 */
import { useLayoutEffect, useRef, useState } from "react"
import type { SlidePoint } from "#shared/records/presentations/choices.ts"
import type { DiagramRoute } from "#shared/records/presentations/editorMessages.ts"
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import { type MountedSlide, presentationElementSelector } from "../../slides-presenter/index.ts"
import { usePresentationSlideInteraction } from "../selection/usePresentationSlideInteraction.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import { createLatestRequestScheduler } from "./createLatestRequestScheduler.ts"
import { toSlideMatrix } from "./drawnSpace.ts"

/** While a box of a diagram is dragged, its arrows find their way to it; while an arrow's end is, it follows. */
export function useDiagramRoutes(slide: SlideState, mounted: MountedSlide | null): void {
  const { session } = useOpenDeck()
  const { interaction, gesture, draft, held } = usePresentationSlideInteraction()
  const [scheduler] = useState(createLatestRequestScheduler<readonly DiagramRoute[]>)
  /** What takes each change of the drawing back. */
  const restores = useRef(new Map<Element, () => void>())
  // Held placements count too, so the routes stay drawn after the gesture ends until those are
  // released.
  const isAtRest = !gesture && held.length === 0
  useLayoutEffect(() => {
    if (!isAtRest) return
    scheduler.cancel()
    for (const restore of restores.current.values()) restore()
    restores.current.clear()
  }, [isAtRest, scheduler])
  useLayoutEffect(() => {
    if (!mounted || !gesture || !draft) return
    const find = (elementId: string | null): ElementState | undefined =>
      slide.elements.find((element) => element.elementId === elementId)
    const change = (element: ElementState | undefined, apply: (node: SVGElement) => () => void) => {
      const node =
        element?.nodeId &&
        mounted.host.querySelector<SVGElement>(presentationElementSelector(element.nodeId))
      if (!node) return
      // The last change of this node is undone before the next is made, so what drawRoute
      // remembers as the old path is the mounted drawing's own and not an earlier preview.
      restores.current.get(node)?.()
      restores.current.set(node, apply(node))
    }
    const { elementId, elementIds, handle } = gesture
    if (handle.kind === "diagramEnd") {
      const { lineEnds } = draft
      if (lineEnds) {
        change(find(elementId), (node) => drawRoute(node, [lineEnds.start, lineEnds.end]))
      }
      return
    }
    const carried = slide.elements.filter((element) => elementIds.includes(element.elementId))
    // Without a box among the carried elements there is nothing to route. An empty list ends here
    // too, as every is true for it.
    if (carried.every(({ diagram }) => diagram?.part !== "node")) return
    const moved = carried.flatMap((element) => {
      const placement = interaction.placementFor(element)
      return placement ? [{ elementId: element.elementId, frame: placement.bounds }] : []
    })
    scheduler.schedule(
      () => session.routeDiagrams({ slideId: slide.slideId, moved }),
      (routes) => {
        for (const { elementId: edgeId, route, label } of routes) {
          const edge = find(edgeId)
          // An arrow that is carried itself, or that the slide does not have, gets no new route.
          if (!edge || elementIds.includes(edgeId)) continue
          change(edge, (node) => drawRoute(node, route))
          const labelId = edge.diagram?.part === "edge" ? edge.diagram.label : null
          if (label && labelId !== null && !elementIds.includes(labelId)) {
            change(find(labelId), (node) => shift(node, label))
          }
        }
      }
    )
  }, [slide, mounted, gesture, draft, interaction, scheduler, session])
}

/** Its arrow heads go with it: the drawing hangs them on the line. */
function drawRoute(node: SVGElement, route: readonly SlidePoint[]): () => void {
  const line = node.querySelector<SVGPathElement>("path[data-geometry], [data-geometry] path")
  if (!line) return () => {}
  const before = line.getAttribute("d") ?? ""
  // The route is in slide units, but the path is read in its own space, so each point goes back
  // through the inverse matrix.
  const toLine = toSlideMatrix(line).inverse()
  const points = route.map(({ x, y }) => {
    const point = new DOMPoint(x, y).matrixTransform(toLine)
    return `${point.x} ${point.y}`
  })
  // The points (0, 0) and (10, 5) give M0 0L10 5 when the matrix changes nothing.
  line.setAttribute("d", `M${points.join("L")}`)
  return () => line.setAttribute("d", before)
}

function shift(node: SVGElement, { x, y }: SlidePoint): () => void {
  node.style.transform = `translate(${x}px, ${y}px)`
  return () => {
    node.style.transform = ""
  }
}
