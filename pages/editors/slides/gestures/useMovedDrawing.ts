import { useLayoutEffect, useRef, useState, useSyncExternalStore } from "react"
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import { type MountedSlide, presentationElementSelector } from "../../slides-presenter/index.ts"
import { shownPlacement, type SlideInteractionState } from "../selection/SlideInteraction.ts"
import { usePresentationSlideInteraction } from "../selection/usePresentationSlideInteraction.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import { followingLineEnds } from "./connectionSites.ts"
import { diagramEndsOf } from "./diagrams.ts"
import { drawnMatrix } from "./drawnMatrix.ts"
import { toSlideMatrix } from "./drawnSpace.ts"
import type { Placement } from "./Gesture.ts"
import { lineBox } from "./lines.ts"
import { movedBy, placementOf } from "./resolveGestureDraft.ts"

const REMEMBERED_DRAWINGS = 4

/**
 * Shows what is dragged, and what was put somewhere a moment ago, in its new place. The drawing itself stays as it
 * is: a transform costs nothing, and a slide that is drawn anew for each move would.
 */
export function useMovedDrawing(slide: SlideState, mounted: MountedSlide | null): void {
  const { deck } = useOpenDeck()
  const { interaction, gesture, draft, held } = usePresentationSlideInteraction()
  const drawing = useSyncExternalStore(deck.subscribe, () => deck.drawingOf(slide.slideId))
  // A drawing is mounted a little later than the deck tells of it.
  const [drawnSlides] = useState(() => new Map<string, SlideState>())
  const transformed = useRef<readonly SVGElement[]>([])
  useLayoutEffect(() => {
    if (!drawing?.isCurrent) return
    drawnSlides.set(drawing.svg, slide)
    const [oldest] = drawnSlides.keys()
    if (drawnSlides.size > REMEMBERED_DRAWINGS && oldest !== undefined) drawnSlides.delete(oldest)
  }, [drawing, drawnSlides, slide])
  useLayoutEffect(() => {
    const drawn = mounted && drawnSlides.get(mounted.svg)
    for (const node of transformed.current) node.style.transform = ""
    transformed.current = drawn
      ? moveDrawn(mounted.host, drawn, placementsOf(slide, { gesture, draft, held }))
      : []
    if (drawing?.isCurrent && drawing.svg === mounted?.svg) interaction.releaseCommitted()
  }, [slide, mounted, drawing, drawnSlides, interaction, gesture, draft, held])
}

/** All that lies elsewhere than the deck says, and the lines that hang on it. */
function placementsOf(
  slide: SlideState,
  state: Pick<SlideInteractionState, "gesture" | "draft" | "held">
): ReadonlyMap<string, Omit<Placement, "lineConnections">> {
  const { gesture, draft, held } = state
  const carried = new Set(gesture && draft ? gesture.elementIds : [])
  for (const { placements } of held) for (const id of placements.keys()) carried.add(id)
  const placed = new Map<string, Placement>()
  if (carried.size === 0) return placed
  const moves = new Map<string, { readonly x: number; readonly y: number }>()
  for (const element of slide.elements) {
    const { elementId, groupId, bounds } = element
    const ofGroup = moves.get(groupId ?? "")
    // Arrows of diagrams are drawn along their new way.
    const isPlaced = carried.has(elementId) && !diagramEndsOf(element)
    const placement = isPlaced ? shownPlacement(state, element) : null
    if (placement) placed.set(elementId, placement)
    // What is in a group is drawn inside it, and moves along by itself.
    const move =
      placement && bounds
        ? { x: placement.bounds.x - bounds.x, y: placement.bounds.y - bounds.y }
        : ofGroup
    if (move) moves.set(elementId, move)
  }
  const movedPlacement = (element: ElementState): Placement | null => {
    const { elementId, bounds } = element
    const move = moves.get(elementId)
    return (
      placed.get(elementId) ?? (move && bounds ? movedBy(placementOf(element, bounds), move) : null)
    )
  }
  const following = followingLineEnds(slide.elements, movedPlacement)
  return new Map([
    ...placed,
    ...following.map(
      ({ elementId, lineEnds }) =>
        [elementId, { bounds: lineBox(lineEnds), rotation: 0, lineEnds }] as const
    )
  ])
}

/** Gives the nodes that it has moved. */
function moveDrawn(
  host: HTMLElement,
  drawn: SlideState,
  placements: ReturnType<typeof placementsOf>
): readonly SVGElement[] {
  if (placements.size === 0) return []
  return drawn.elements.flatMap((element) => {
    const { elementId, nodeId, groupId, bounds } = element
    const to = placements.get(elementId)
    const matrix = bounds && to ? drawnMatrix(placementOf(element, bounds), to) : null
    const node =
      matrix && nodeId !== null
        ? host.querySelector<SVGGraphicsElement>(presentationElementSelector(nodeId))
        : null
    if (!matrix || !node) return []
    node.style.transform = (groupId === null ? matrix : insideGroup(node, matrix)).toString()
    return [node]
  })
}

/** A group may be turned or sized, and what is drawn in it is measured by its own lengths. */
function insideGroup(node: SVGGraphicsElement, matrix: DOMMatrix): DOMMatrix {
  const toSlide = toSlideMatrix(node.parentElement as unknown as SVGGraphicsElement)
  return toSlide.inverse().multiply(matrix).multiply(toSlide)
}
