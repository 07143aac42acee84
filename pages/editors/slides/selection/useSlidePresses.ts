/*
 * Turns pointer events on the slide into selection changes, gestures and a selection box. A press
 * starts in pressDown or, on a handle, in grab; both store it in one ref that move, release and
 * click read. A press with a region draws a box, while the others drive the gesture begun with
 * them. The ref outlives the release, because the click that follows must know whether the pointer
 * has moved.
 */
import { type MouseEvent, type PointerEvent, type RefObject, useRef, useState } from "react"
import type { SlideBounds, SlidePoint } from "#shared/records/presentations/choices.ts"
import { splitPresentationCellId } from "#shared/records/presentations/presentationElementIds.ts"
import type { ElementState } from "#shared/records/presentations/PresentationState.ts"
import { getPresentationElementsInRegion } from "../../slides-presenter/index.ts"
import type { Handle, Modifiers } from "../gestures/Gesture.ts"
import { regionBetween } from "../insert/insertGeometry.ts"
import { elementAt } from "../surface/elementAt.ts"
import { isInside, toSlidePoint } from "../surface/slidePlaces.ts"
import {
  clickElement,
  coversSlide,
  enterElement,
  type PressedElement,
  type WorkedSlide
} from "./enterElement.ts"
import { pressedLevel } from "./groupLevels.ts"

interface Press extends Pick<PressedElement, "wasSelected" | "selectedBefore"> {
  readonly clientX: number
  readonly clientY: number
  /** What was met. Null on the empty slide, and on a handle. */
  readonly met: ElementState | null
  /**
   * What the press acts on: the level of the group that was chosen, or the element whose handle
   * was grabbed.
   */
  readonly target: ElementState | null
  /** A box is drawn from here. */
  readonly region: SlidePoint | null
  /**
   * Once true it stays true, so a drag that returns to its start still isn't a click.
   */
  hasMoved: boolean
}

/** A hand is never quite still. In pixels. */
const DRAG_THRESHOLD = 3

export interface SlidePressesOptions {
  readonly place: WorkedSlide
  readonly layerRef: RefObject<HTMLElement | null>
  readonly slideUnitsPerPixel: number
  /** Keys are heard from now on. */
  readonly onPress: () => void
}

/** Presses and drags on the slide: they select, move, and draw a box around things. */
export function useSlidePresses({
  place,
  layerRef,
  slideUnitsPerPixel,
  onPress
}: SlidePressesOptions) {
  const { deck, slide, mounted } = place
  const { interaction } = deck
  const press = useRef<Press | null>(null)
  const [region, setRegion] = useState<SlideBounds | null>(null)

  const pointAt = (event: MouseEvent): SlidePoint =>
    toSlidePoint(slide, layerRef.current!.getBoundingClientRect(), event)

  const begin = (
    { clientX, clientY, pointerId }: PointerEvent,
    next: Omit<Press, "clientX" | "clientY" | "hasMoved">
  ): void => {
    press.current = { ...next, clientX, clientY, hasMoved: false }
    // With the pointer captured, moves and the release still arrive when the pointer leaves the
    // layer.
    layerRef.current?.setPointerCapture(pointerId)
  }

  const grab = (event: PointerEvent, element: ElementState, handle: Handle): void => {
    if (event.button !== 0) return
    event.stopPropagation()
    onPress()
    interaction.selectElement(element)
    interaction.beginGesture(element, handle, pointAt(event))
    begin(event, {
      met: null,
      target: element,
      wasSelected: true,
      selectedBefore: [],
      region: null
    })
  }

  const pressDown = (event: PointerEvent): void => {
    // Forgets a press whose click never came. The early returns below then leave nothing for move
    // and release to work on.
    press.current = null
    if (event.button !== 0 || !mounted) return
    // A text has taken it.
    if (event.defaultPrevented) {
      const elementId = deck.texts.session?.paragraph.target.elementId
      // The id of a table cell splits into a different shape id, so only text that belongs to a
      // shape itself selects its element. For a cell the selection is emptied.
      const isShape = elementId && splitPresentationCellId(elementId).shapeId === elementId
      interaction.selectElements(isShape ? [elementId] : [])
      return
    }
    onPress()
    // Both are read before the selection changes below, since the click later needs to know what
    // was selected before this press.
    const { selectedIds } = interaction.getSnapshot()
    const { selectedElements: selectedBefore } = interaction
    const met = elementAt(mounted, slide, event) ?? null
    const target = met && pressedLevel(slide, met, selectedIds)
    const wasSelected = target !== null && selectedIds.includes(target.elementId)
    // Whoever draws a box around things begins it on the background.
    if (!target || coversSlide(slide, target)) {
      // With Shift the selection stays, and release adds what the box holds to it.
      if (!event.shiftKey) interaction.clearSelection()
      // The target is kept along with the region: without movement, a press on an element that
      // covers the slide still reaches clickElement.
      begin(event, { met, target, wasSelected, selectedBefore, region: pointAt(event) })
      return
    }
    interaction.selectElement(target, event.shiftKey)
    interaction.beginGesture(target, { kind: "move" }, pointAt(event))
    begin(event, { met, target, wasSelected, selectedBefore, region: null })
  }

  const move = (event: PointerEvent<HTMLElement>): void => {
    const now = press.current
    if (!now) {
      // A button held down without a press of this hook leaves the cursor as it is.
      if (event.buttons !== 0) return
      const met = mounted && elementAt(mounted, slide, event)
      event.currentTarget.style.cursor = met && !coversSlide(slide, met) ? "move" : "default"
      return
    }
    const way = Math.hypot(event.clientX - now.clientX, event.clientY - now.clientY)
    // Two pixels across and two down make about 2.8 and still count as a click; three across start
    // the drag.
    if (!now.hasMoved && way < DRAG_THRESHOLD) return
    now.hasMoved = true
    if (now.region) {
      setRegion(regionBetween(now.region, pointAt(event), slide))
      return
    }
    const { gesture } = interaction.getSnapshot()
    // Only resizing keeps a picture's proportions by default. Moving one constrains with Shift, as
    // for any other element.
    const isPicture = now.target?.kind === "image" && gesture?.handle.kind === "resize"
    interaction.moveGesture(pointAt(event), slideUnitsPerPixel, modifiersOf(event, isPicture))
  }

  const release = (event: PointerEvent): void => {
    const now = press.current
    if (!now) return
    interaction.endGesture()
    setRegion(null)
    // A press that hasn't moved is left to click, which comes next.
    if (!now.region || !now.hasMoved) return
    const inside = getPresentationElementsInRegion({
      elements: slide.elements,
      region: regionBetween(now.region, pointAt(event), slide),
      slide
    })
    // The set drops elements that were selected already and lie in the box as well. Without Shift,
    // an empty box selects nothing.
    const before = event.shiftKey ? interaction.getSnapshot().selectedIds : []
    interaction.selectElements([
      ...new Set([...before, ...inside.map(({ elementId }) => elementId)])
    ])
  }

  const cancel = (): boolean => {
    const wasPressed = press.current !== null
    // With the ref empty, the release and click that may still follow do nothing.
    press.current = null
    interaction.cancelGesture()
    setRegion(null)
    return wasPressed
  }

  /** Comes after the release, and knows how many there were in a row. */
  const click = (event: MouseEvent): void => {
    const now = press.current
    press.current = null
    // A drag ends here, and so does a press on the empty slide, which has no target.
    if (!now?.target || now.hasMoved || !mounted) return
    const { met, target, wasSelected, selectedBefore } = now
    if (met) {
      clickElement({ ...place, mounted }, { met, target, wasSelected, selectedBefore }, event)
    } else if (event.detail >= 2 && isInside(target, pointAt(event))) {
      // Its handles cover a small element.
      enterElement(place, target)
    }
  }

  return { region, grab, pressDown, move, release, cancel, click }
}

/** Pictures keep their proportions, and Shift lets go of them. The command key holds off what pulls. */
const modifiersOf = (event: PointerEvent, isPicture: boolean): Modifiers => ({
  snap: !event.ctrlKey && !event.metaKey,
  constrain: event.shiftKey !== isPicture
})
