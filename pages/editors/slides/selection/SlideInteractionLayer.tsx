/*
 * Draws the selection surface over a slide and turns pointer, click and key events into calls on
 * the deck's interaction state. Presses go through useSlidePresses and keys through pressSlideKey,
 * and what they change comes back as selection, gesture, draft and held placements, from which
 * frames, table overlays, connection sites and guides are drawn. One focusable element inside the
 * layer hears the keys, so presses and ended texts lead the focus back to it. Refused changes come
 * back through the same state and are told as toasts.
 */
import { type ReactNode, useEffect, useEffectEvent, useLayoutEffect, useRef } from "react"
import { splitPresentationCellId } from "#shared/records/presentations/presentationElementIds.ts"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import { isFocusLost, toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { MountedSlide } from "../../slides-presenter/index.ts"
import { usePresentationElementClipboard } from "../clipboard/usePresentationElementClipboard.ts"
import { alignedGuides, gestureAlignment } from "../gestures/alignment.ts"
import { connectionTargetsNear } from "../gestures/connectionSites.ts"
import { PresentationAlignmentGuides } from "../gestures/PresentationAlignmentGuides.tsx"
import { PresentationConnectionSites } from "../gestures/PresentationConnectionSites.tsx"
import { useDiagramRoutes } from "../gestures/useDiagramRoutes.ts"
import { useMovedDrawing } from "../gestures/useMovedDrawing.ts"
import { usePictureInsert } from "../insert/usePictureInsert.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import { PresentationTableOverlay } from "../tables/PresentationTableOverlay.tsx"
import { isTextTool } from "../text/textTools.ts"
import { usePresentationTextEditing } from "../text/usePresentationTextEditing.ts"
import type { WorkedSlide } from "./enterElement.ts"
import { boundsStyle } from "./handles/placing.ts"
import { pressSlideKey } from "./pressSlideKey.ts"
import { SelectionAnnouncement } from "./SelectionAnnouncement.tsx"
import { SelectionFrame } from "./SelectionFrame.tsx"
import { shownPlacement } from "./SlideInteraction.ts"
import { usePresentationSlideInteraction } from "./usePresentationSlideInteraction.ts"
import { useSlidePresses } from "./useSlidePresses.ts"
import { useStageFrame } from "./useStageFrame.ts"

interface SlideInteractionLayerProps {
  readonly slide: SlideState
  /** Null until the slide is drawn. */
  readonly mounted: MountedSlide | null
  /** Lies below what selects, and takes the presses that are its own. */
  readonly children: ReactNode
}

/** Lies over the slide that is worked on: selects, moves, sizes and turns what is on it. */
export function SlideInteractionLayer({ slide, mounted, children }: SlideInteractionLayerProps) {
  const t = useTranslations("SlideSelection")
  const { session: deck } = useOpenDeck()
  const { interaction, selectedIds, tablePart, gesture, draft, held } =
    usePresentationSlideInteraction()
  const { session: openText } = usePresentationTextEditing()
  const { insertChosenPicture } = usePictureInsert()
  const layerRef = useRef<HTMLDivElement>(null)
  const keysRef = useRef<HTMLDivElement>(null)
  const stage = useStageFrame(layerRef)
  // Turns screen pixels into slide units: a slide 960 units wide on a stage of 480 pixels gives 2,
  // so a snap radius of 6 pixels reaches 12 units. A stage without a width gives no usable number,
  // and the table overlays wait until there is one.
  const slideUnitsPerPixel = slide.width / stage.width
  useMovedDrawing(slide, mounted)
  useDiagramRoutes(slide, mounted)
  usePresentationElementClipboard(keysRef, slide)
  // Runs before the browser paints. A new slide id drops selection, gesture and held placements;
  // the same id changes nothing.
  useLayoutEffect(() => interaction.showSlide(slide.slideId), [interaction, slide.slideId])
  useRefusalToast()
  const focusKeys = (): void => keysRef.current?.focus({ preventScroll: true })
  const isEditing = openText !== null
  useFocusAfterText(isEditing, focusKeys)

  const place: WorkedSlide = {
    deck,
    slide,
    mounted,
    fillFrame({ bounds }) {
      if (bounds) void insertChosenPicture({ kind: "frame", bounds })
    }
  }
  const { region, grab, cancel, ...presses } = useSlidePresses({
    place,
    layerRef,
    slideUnitsPerPixel,
    onPress: focusKeys
  })

  // Ids that are not on this slide fall out here, and the result is in drawing order, not in the
  // order of selecting.
  const selected = slide.elements.filter(({ elementId }) => selectedIds.includes(elementId))
  // The open text may belong to a table cell. Its shapeId is what can be compared with the ids of
  // the slide's elements.
  const editedId = openText && splitPresentationCellId(openText.paragraph.target.elementId).shapeId
  // An element whose text is open is framed even when it is not selected, and once only when it is
  // both. Handles appear only if this list has a single entry.
  const framed = slide.elements.filter(
    (element) => selected.includes(element) || element.elementId === editedId
  )
  // The draft stays null from the grab until the first move, so a mere press shows no guides.
  const alignment = gesture && draft && gestureAlignment(gesture, draft, slide)
  // Null for the end of a diagram's arrow, which has a handle kind of its own and so shows no
  // connection sites.
  const draggedEnd = gesture?.handle.kind === "lineEnd" ? gesture.handle.end : null
  const draggedPoint = draggedEnd && draft?.lineEnds?.[draggedEnd]

  return (
    <div
      ref={layerRef}
      className="absolute inset-0 touch-none select-none"
      onPointerDown={presses.pressDown}
      onPointerMove={presses.move}
      onPointerUp={presses.release}
      onPointerCancel={cancel}
      // The focus is where the keys are heard, and no press takes it away.
      onMouseDown={(event) => event.preventDefault()}
      onClick={presses.click}
      onBlur={({ currentTarget, relatedTarget }) => {
        // Focus that moves between children stays inside. A null relatedTarget is not contained,
        // so focus that goes nowhere may count as elsewhere.
        const isElsewhere = !currentTarget.contains(relatedTarget) && !isTextTool(relatedTarget)
        // When the whole window loses focus, the document has none, and new texts are not left.
        if (isElsewhere && document.hasFocus()) deck.newTexts.leave()
      }}
      onKeyDown={(event) => {
        // Keys that bubble up from a child, such as a field in an overlay, are not the slide's,
        // nor are those of an input method that is still composing.
        if (event.target !== keysRef.current || event.nativeEvent.isComposing) return
        // A key that was not used goes on to the browser and to outer handlers.
        if (!pressSlideKey(event, { ...place, cancelPress: cancel })) return
        event.preventDefault()
        event.stopPropagation()
      }}
    >
      {children}
      <div
        ref={keysRef}
        tabIndex={0}
        role="application"
        aria-label={t("slide", { number: slide.slideNumber })}
        className="pointer-events-none absolute inset-0 outline-none focus-visible:outline-2 focus-visible:outline-focus"
      >
        <SelectionAnnouncement selected={isEditing ? [] : selected} tablePart={tablePart} />
        {stage.width > 0 &&
          slide.elements.map(
            (element) =>
              element.table && (
                <PresentationTableOverlay
                  key={element.elementId}
                  slide={slide}
                  element={element}
                  slideUnitsPerPixel={slideUnitsPerPixel}
                  isFramed={framed.length === 1 && framed[0] === element && !gesture}
                  part={selected.length === 1 && selected[0] === element ? tablePart : null}
                />
              )
          )}
        {framed.map((element) => {
          // Prefers the drag, then the latest held placement, then the deck's bounds, so the frame
          // does not jump back between letting go and the redraw.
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
            targets={connectionTargetsNear(draggedPoint, slide.elements, slideUnitsPerPixel)}
          />
        )}
        {alignment && (
          <PresentationAlignmentGuides guides={alignedGuides(alignment)} slide={slide} />
        )}
      </div>
    </div>
  )
}

/** Says why the deck has not taken a change. */
function useRefusalToast(): void {
  const t = useTranslations("SlideSelection")
  const { refused } = usePresentationSlideInteraction()
  // Starts with the refusal found on mounting, so an old one is not told again.
  const toldRefusal = useRef(refused)
  useEffect(() => {
    // Compares records, not reasons: two refusals with the same reason are both told, while a
    // rerun caused by a new t tells nothing.
    if (!refused || refused === toldRefusal.current) return
    toldRefusal.current = refused
    toast.warning(t(`refused.${refused.reason}`))
  }, [refused, t])
}

/** Whoever has ended a text goes on with the keys of the slide. */
function useFocusAfterText(isEditing: boolean, focusKeys: () => void): void {
  const wasEditing = useRef(isEditing)
  // focusKeys is a new function on each render. As a dependency it would rerun the effect, whose
  // cleanup would clear the waiting timer.
  const focus = useEffectEvent(focusKeys)
  useEffect(() => {
    const hasEnded = wasEditing.current && !isEditing
    wasEditing.current = isEditing
    if (!hasEnded) return undefined
    // Whoever ended it by going elsewhere is there by then.
    const timer = setTimeout(() => {
      if (isFocusLost()) focus()
    }, 0)
    // A text opened again before the timer fires keeps the focus.
    return () => clearTimeout(timer)
  }, [isEditing])
}
