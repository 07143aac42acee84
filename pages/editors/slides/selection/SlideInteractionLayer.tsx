import {
  type KeyboardEvent,
  type MouseEvent,
  type PointerEvent,
  type ReactNode,
  useEffect,
  useLayoutEffect,
  useRef,
  useState
} from "react"
import type { SlideBounds, SlidePoint } from "#shared/records/presentations/choices.ts"
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  getPresentationElementsInRegion,
  isFullSlidePresentationElement,
  type MountedSlide,
  nextBackgroundLayer
} from "../../slides-presenter/index.ts"
import { usePresentationElementClipboard } from "../clipboard/usePresentationElementClipboard.ts"
import { alignedGuides, gestureAlignment } from "../gestures/alignment.ts"
import { connectionTargetsNear } from "../gestures/connectorGlue.ts"
import type { Handle, Modifiers } from "../gestures/Gesture.ts"
import { PresentationAlignmentGuides } from "../gestures/PresentationAlignmentGuides.tsx"
import { PresentationConnectionSites } from "../gestures/PresentationConnectionSites.tsx"
import { useDiagramRoutes } from "../gestures/useDiagramRoutes.ts"
import { useMovedDrawing } from "../gestures/useMovedDrawing.ts"
import { regionBetween } from "../insert/insertGeometry.ts"
import { usePictureInsert } from "../insert/usePictureInsert.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import { asksForPicture } from "../surface/asksForPicture.ts"
import { elementAt } from "../surface/elementAt.ts"
import { toSlidePoint } from "../surface/slidePlaces.ts"
import { PresentationTableOverlay } from "../tables/PresentationTableOverlay.tsx"
import { openTextAt } from "../text/layer/openTextAt.ts"
import { usePresentationTextEditing } from "../text/usePresentationTextEditing.ts"
import { nextLevel, pressedLevel } from "./groupLevels.ts"
import { boundsStyle } from "./handles/placing.ts"
import { SelectionFrame } from "./SelectionFrame.tsx"
import { neighbourOf, nudgeOf } from "./selectionKeys.ts"
import { shownPlacement } from "./SlideInteraction.ts"
import { usePresentationSlideInteraction } from "./usePresentationSlideInteraction.ts"
import { useStageFrame } from "./useStageFrame.ts"

interface SlideInteractionLayerProps {
  readonly slide: SlideState
  /** Null until the slide is drawn. */
  readonly mounted: MountedSlide | null
  /** Lies below what selects, and takes the presses that are its own. */
  readonly children: ReactNode
}

interface Press {
  readonly clientX: number
  readonly clientY: number
  /** What was met. Null on the empty slide. */
  readonly met: ElementState | null
  /** The same, or a group around it. */
  readonly target: ElementState | null
  readonly wasSelected: boolean
  /** All that was. */
  readonly selectedBefore: readonly ElementState[]
  /** A box is drawn from here. */
  readonly region: SlidePoint | null
  hasMoved: boolean
}

/** A hand is never quite still. In pixels. */
const DRAG_THRESHOLD = 3

/** Lies over the slide that is worked on: selects, moves, sizes and turns what is on it. */
export function SlideInteractionLayer({ slide, mounted, children }: SlideInteractionLayerProps) {
  const t = useTranslations("SlideSelection")
  const { session: deck } = useOpenDeck()
  const { interaction, selectedIds, tablePart, gesture, draft, held, refused } =
    usePresentationSlideInteraction()
  const { session: openText, editing } = usePresentationTextEditing()
  const { insertChosenPicture } = usePictureInsert()
  const layer = useRef<HTMLDivElement>(null)
  const keys = useRef<HTMLDivElement>(null)
  const press = useRef<Press | null>(null)
  const [region, setRegion] = useState<SlideBounds | null>(null)
  const stage = useStageFrame(layer)
  useMovedDrawing(slide, mounted)
  useDiagramRoutes(slide, mounted)
  usePresentationElementClipboard(keys, slide)

  useLayoutEffect(() => interaction.showSlide(slide.slideId), [interaction, slide.slideId])
  const toldRefusal = useRef(refused)
  useEffect(() => {
    if (!refused || refused === toldRefusal.current) return
    toldRefusal.current = refused
    toast.warning(t(`refused.${refused.reason}`))
  }, [refused, t])
  const isEditing = openText !== null
  const wasEditing = useRef(isEditing)
  useEffect(() => {
    const hasEnded = wasEditing.current && !isEditing
    wasEditing.current = isEditing
    if (!hasEnded) return undefined
    // Whoever ended it by going elsewhere is there by then.
    const timer = setTimeout(() => {
      if (document.activeElement === document.body) keys.current?.focus({ preventScroll: true })
    }, 0)
    return () => clearTimeout(timer)
  }, [isEditing])

  const selected = slide.elements.filter(({ elementId }) => selectedIds.includes(elementId))
  const editedId = openText?.paragraph.target.elementId.split("/cell:")[0]
  const framed = slide.elements.filter(
    (element) => selected.includes(element) || element.elementId === editedId
  )
  const alignment = gesture && draft && gestureAlignment(gesture, draft, slide)
  const draggedEnd = gesture?.handle.kind === "lineEnd" ? gesture.handle.end : null
  const draggedPoint = draggedEnd && draft?.lineEnds?.[draggedEnd]

  const pointAt = (event: { readonly clientX: number; readonly clientY: number }): SlidePoint =>
    toSlidePoint(slide, layer.current!.getBoundingClientRect(), event)

  const coversSlide = ({ bounds }: ElementState): boolean =>
    isFullSlidePresentationElement({ bounds, slide })

  const begin = (
    event: PointerEvent,
    next: Omit<Press, "clientX" | "clientY" | "hasMoved" | "selectedBefore">
  ) => {
    const { clientX, clientY } = event
    press.current = { ...next, selectedBefore: selected, clientX, clientY, hasMoved: false }
    layer.current?.setPointerCapture(event.pointerId)
  }

  const grab = (event: PointerEvent, element: ElementState, handle: Handle): void => {
    if (event.button !== 0) return
    event.stopPropagation()
    keys.current?.focus({ preventScroll: true })
    interaction.selectElement(element)
    interaction.beginGesture(element, handle, pointAt(event))
    begin(event, { met: null, target: element, wasSelected: true, region: null })
  }

  const pressDown = (event: PointerEvent): void => {
    press.current = null
    if (event.button !== 0 || !mounted) return
    // A text has taken it.
    if (event.defaultPrevented) {
      const elementId = editing.session?.paragraph.target.elementId
      interaction.selectElements(elementId && !elementId.includes("/cell:") ? [elementId] : [])
      return
    }
    keys.current?.focus({ preventScroll: true })
    const met = elementAt(mounted, slide, event) ?? null
    const target = met && pressedLevel(slide, met, selectedIds)
    const wasSelected = target !== null && selectedIds.includes(target.elementId)
    // Whoever draws a box around things begins it on the background.
    if (!target || coversSlide(target)) {
      if (!event.shiftKey) interaction.clearSelection()
      begin(event, { met, target, wasSelected, region: pointAt(event) })
      return
    }
    interaction.selectElement(target, event.shiftKey)
    interaction.beginGesture(target, { kind: "move" }, pointAt(event))
    begin(event, { met, target, wasSelected, region: null })
  }

  const move = (event: PointerEvent): void => {
    const now = press.current
    if (!now) {
      if (event.buttons === 0) showCursor(event)
      return
    }
    const way = Math.hypot(event.clientX - now.clientX, event.clientY - now.clientY)
    if (!now.hasMoved && way < DRAG_THRESHOLD) return
    now.hasMoved = true
    if (now.region) setRegion(regionBetween(now.region, pointAt(event), slide))
    else if (gesture) {
      const isPicture = now.target?.kind === "image" && gesture.handle.kind === "resize"
      interaction.moveGesture(
        pointAt(event),
        slide.width / stage.width,
        modifiersOf(event, isPicture)
      )
    }
  }

  const showCursor = (event: PointerEvent): void => {
    const met = mounted && elementAt(mounted, slide, event)
    layer.current!.style.cursor = met && !coversSlide(met) ? "move" : "default"
  }

  const release = (event: PointerEvent): void => {
    const now = press.current
    if (!now) return
    interaction.endGesture()
    setRegion(null)
    if (!now.region || !now.hasMoved) return
    const inside = getPresentationElementsInRegion({
      elements: slide.elements,
      region: regionBetween(now.region, pointAt(event), slide),
      slide
    })
    const before = event.shiftKey ? selectedIds : []
    interaction.selectElements([
      ...new Set([...before, ...inside.map(({ elementId }) => elementId)])
    ])
  }

  const cancel = (): void => {
    press.current = null
    interaction.cancelGesture()
    setRegion(null)
  }

  const fillFrame = ({ bounds }: ElementState): void => {
    if (bounds) void insertChosenPicture({ kind: "frame", bounds })
  }

  /** Comes after the release, and knows how many there were in a row. */
  const activateElement = (event: MouseEvent): void => {
    const now = press.current
    press.current = null
    if (!now?.target || !now.met || now.hasMoved || !mounted) return
    const { met, target, wasSelected } = now
    if (event.shiftKey) {
      if (wasSelected) interaction.deselectElement(target)
      return
    }
    if (asksForPicture(met, slide)) {
      fillFrame(met)
      return
    }
    if (event.detail >= 2 || asksForText(met)) {
      if (openTextAt(editing, mounted, slide, met, event))
        interaction.selectElements([met.elementId])
      return
    }
    if (coversSlide(target)) {
      const backgrounds = slide.elements.filter(
        (element) => element.groupId === null && coversSlide(element)
      )
      const layer = nextBackgroundLayer({
        backgrounds,
        isSlideBackgroundSelected: false,
        selectedElements: now.selectedBefore
      })
      if (layer && layer !== "slide") interaction.selectElement(layer)
      return
    }
    const isOneOfSeveral = selectedIds.length > 1
    interaction.selectElements([
      (wasSelected && !isOneOfSeveral ? nextLevel(slide, met, target) : target).elementId
    ])
  }

  const pressKey = (event: KeyboardEvent): void => {
    if (event.target !== keys.current || event.nativeEvent.isComposing) return
    if (!runKey(event)) return
    event.preventDefault()
    event.stopPropagation()
  }

  const runKey = (event: KeyboardEvent): boolean => {
    const { key, shiftKey } = event
    const [first] = selected
    if (event.ctrlKey || event.metaKey) {
      const letter = key.toLowerCase()
      if (letter === "z") return deck.stepHistory(shiftKey ? "redo" : "undo") || true
      if (letter === "y") return deck.stepHistory("redo") || true
      if (letter !== "a") return false
      const all = slide.elements.filter(
        (element) => element.groupId === null && element.bounds && !coversSlide(element)
      )
      interaction.selectElements(all.map(({ elementId }) => elementId))
      return true
    }
    if (event.altKey) return false
    const nudge = nudgeOf(key, shiftKey)
    if (nudge) {
      interaction.nudgeSelection(...nudge)
      return selected.length > 0
    }
    switch (key) {
      case "Tab": {
        const next = neighbourOf(slide, selected, shiftKey ? -1 : 1)
        if (next) interaction.selectElements([next.elementId])
        else interaction.clearSelection()
        return next !== undefined
      }
      case "Enter":
      case "F2":
        return first !== undefined && selected.length === 1 && enter(first)
      case "Escape":
        return leave()
      case "Delete":
      case "Backspace":
        void interaction.deleteSelection()
        return selected.length > 0
      default:
        return false
    }
  }

  /** Into a group, or into a text. */
  const enter = (element: ElementState): boolean => {
    const member = slide.elements.find(({ groupId }) => groupId === element.elementId)
    if (member) interaction.selectElements([member.elementId])
    else if (asksForPicture(element, slide)) fillFrame(element)
    else if (mounted) openTextAt(editing, mounted, slide, element)
    return true
  }

  /** One step out of what is being done, of the group, of the selection. */
  const leave = (): boolean => {
    if (press.current) cancel()
    else if (tablePart && selected[0]) interaction.selectElements([selected[0].elementId])
    else if (selected[0]?.groupId) interaction.selectElements([selected[0].groupId])
    else if (selected.length > 0) interaction.clearSelection()
    else return false
    return true
  }

  const nameOf = ({ kind, textParagraphs }: ElementState): string =>
    [t(`kinds.${kind}`), ...textParagraphs.map(({ text }) => text).filter(Boolean)].join(": ")

  return (
    <div
      ref={layer}
      className="absolute inset-0 touch-none select-none"
      onPointerDown={pressDown}
      onPointerMove={move}
      onPointerUp={release}
      onPointerCancel={cancel}
      // The focus is where the keys are heard, and no press takes it away.
      onMouseDown={(event) => event.preventDefault()}
      onClick={activateElement}
      onKeyDown={pressKey}
    >
      {children}
      <div
        ref={keys}
        tabIndex={0}
        role="application"
        aria-label={t("slide", { number: slide.slideNumber })}
        className="pointer-events-none absolute inset-0 outline-none focus-visible:outline-2 focus-visible:outline-focus"
      >
        <p className="sr-only" aria-live="polite">
          {isEditing || selected.length === 0
            ? ""
            : tablePart
              ? t(`parts.${tablePart.kind === "line" ? "line" : tablePart.axis}`, {
                  number: tablePart.index + 1
                })
              : selected.length === 1
                ? t("selected", { name: nameOf(selected[0]!) })
                : t("severalSelected", { count: selected.length })}
        </p>
        {stage.width > 0 &&
          slide.elements.map(
            (element) =>
              element.table && (
                <PresentationTableOverlay
                  key={element.elementId}
                  slide={slide}
                  element={element}
                  slideUnitsPerPixel={slide.width / stage.width}
                  isFramed={framed.length === 1 && framed[0] === element && !gesture}
                  part={selected.length === 1 && selected[0] === element ? tablePart : null}
                />
              )
          )}
        {framed.map((element) => {
          const placement = shownPlacement({ gesture, draft, held }, element)
          return (
            placement && (
              <SelectionFrame
                key={element.elementId}
                element={element}
                placement={placement}
                slide={slide}
                stage={stage}
                hasHandles={framed.length === 1}
                onGrab={grab}
              />
            )
          )
        })}
        {region && (
          <div
            className="absolute border border-[#3b82f6] bg-[#3b82f6]/10"
            style={boundsStyle(region, slide)}
          />
        )}
        {draggedEnd && draggedPoint && (
          <PresentationConnectionSites
            connection={draft?.lineConnections?.[draggedEnd]}
            slide={slide}
            targets={connectionTargetsNear(draggedPoint, slide.elements, slide.width / stage.width)}
          />
        )}
        {alignment && (
          <PresentationAlignmentGuides guides={alignedGuides(alignment)} slide={slide} />
        )}
      </div>
    </div>
  )
}

/** One click is enough where there is nothing but an invitation to write. */
const asksForText = ({ placeholderPrompt }: ElementState): boolean =>
  placeholderPrompt !== undefined &&
  ["title", "subTitle", "text"].includes(placeholderPrompt.content)

/** Pictures keep their proportions, and Shift lets go of them. The command key holds off what pulls. */
const modifiersOf = (event: PointerEvent, isPicture: boolean): Modifiers => ({
  snap: !event.ctrlKey && !event.metaKey,
  constrain: event.shiftKey !== isPicture
})
