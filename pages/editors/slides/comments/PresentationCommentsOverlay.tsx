/*
 * Draws the comment layer over a slide: numbered marks, outlines of the elements concerned, the
 * open comment box and, while choosing, a surface to drag a region on. A drag is kept in slide
 * units, turned into the elements it touches and handed to the comments' owner, which answers with
 * an open anchor. That anchor brings up the box, placed in the window from the measured rectangle
 * of the layer. The layer lets the pointer through except at its marks and the choosing surface.
 */
import {
  type PointerEvent,
  type ReactNode,
  type RefObject,
  useEffect,
  useLayoutEffect,
  useRef,
  useState
} from "react"
import { createPortal } from "react-dom"
import type { SlideBounds, SlidePoint } from "#shared/records/presentations/choices.ts"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import { IconChatBubble, isFocusLost, toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  getPresentationCommentAnchorRegion,
  getPresentationElementsInRegion
} from "../../slides-presenter/index.ts"
import { regionBetween } from "../insert/insertGeometry.ts"
import { boundsStyle, pointStyle } from "../selection/handles/placing.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import { toSlidePoint } from "../surface/slidePlaces.ts"
import { focusSlide } from "../text/textTools.ts"
import { bubbleStyle } from "./bubbleStyle.ts"
import { commentSelection } from "./commentSelection.ts"
import type { DeckComments, SlideComment } from "./DeckComments.ts"
import { PresentationElementOutlines } from "./PresentationElementOutlines.tsx"

interface PresentationCommentsOverlayProps {
  readonly slide: SlideState
  readonly comments: DeckComments
  /** The next drag marks what a new comment is about. */
  readonly isChoosing: boolean
  readonly onChosen: () => void
}

/** Comments on parts of a slide, and the marks of those that wait for the next message. */
export function PresentationCommentsOverlay({
  slide,
  comments,
  isChoosing,
  onChosen
}: PresentationCommentsOverlayProps) {
  const t = useTranslations("SlideComments")
  const layer = useRef<HTMLDivElement>(null)
  const isHere = ({ anchor }: Pick<SlideComment, "anchor">): boolean =>
    anchor.builderSlideId === slide.slideId
  // Worked out from the slide's present elements at each render, with the region stored in the
  // comment as the fallback.
  const anchorRegionOf = ({ region: drawn, selectedElements }: SlideComment["anchor"]) =>
    getPresentationCommentAnchorRegion({
      elements: slide.elements,
      fallbackRegion: drawn,
      selectedElements
    })
  const { open } = comments
  return (
    <div ref={layer} className="pointer-events-none absolute inset-0">
      {isChoosing && <RegionChooser slide={slide} comments={comments} onChosen={onChosen} />}
      {open && isHere({ anchor: open }) && (
        <PresentationElementOutlines
          elements={slide.elements}
          selectedElements={open.selectedElements}
          slide={slide}
        />
      )}
      {comments.comments.map((comment, place) => {
        // Skipped here and not filtered out beforehand, because the number is the place among the
        // comments of all slides. With comments on slides A, B and A, slide A shows 1 and 3.
        if (!isHere(comment)) return null
        const { x, y, width } = anchorRegionOf(comment.anchor)
        return (
          <div key={comment.id}>
            <PresentationElementOutlines
              elements={slide.elements}
              selectedElements={comment.anchor.selectedElements}
              slide={slide}
            />
            <button
              type="button"
              aria-label={t("mark", { number: place + 1, instruction: comment.instruction })}
              className="pointer-events-auto absolute flex h-6 min-w-6 -translate-1/2 items-center justify-center gap-0.5 rounded-full bg-[#1d4ed8] px-1.5 text-ui-xs font-medium text-[white] shadow-control"
              style={pointStyle({ x: x + width, y }, slide)}
              onPointerDown={(event) => event.stopPropagation()}
              onClick={() => comments.openCommentBubble(comment.id)}
            >
              <IconChatBubble aria-hidden size={12} />
              {place + 1}
            </button>
          </div>
        )
      })}
      {open && isHere({ anchor: open }) && (
        <CommentBubble slide={slide} region={anchorRegionOf(open)} layer={layer}>
          {comments.box}
        </CommentBubble>
      )}
    </div>
  )
}

/** A hand is never quite still. In pixels. */
const MIN_SELECTION_SIZE_PX = 6

/**
 * Where the press was, twice: in window pixels to judge how far the hand went, and in slide units
 * to span the region.
 */
interface RegionDrag {
  readonly clientX: number
  readonly clientY: number
  readonly start: SlidePoint
}

type RegionChooserProps = Omit<PresentationCommentsOverlayProps, "isChoosing">

/** A box around what a new comment is about. */
function RegionChooser({ slide, comments, onChosen }: RegionChooserProps) {
  const t = useTranslations("SlideComments")
  const { interaction } = useOpenDeck().session
  const drag = useRef<RegionDrag | null>(null)
  const [region, setRegion] = useState<SlideBounds | null>(null)

  // The surface is measured again at each event, so the pointer is placed correctly even if the
  // slide has been scrolled or resized since the press. The start needs no such care, being in
  // slide units already.
  const regionTo = (event: PointerEvent, { start }: RegionDrag): SlideBounds =>
    regionBetween(
      start,
      toSlidePoint(slide, event.currentTarget.getBoundingClientRect(), event),
      slide
    )
  const press = (event: PointerEvent): void => {
    if (event.button !== 0) return
    event.stopPropagation()
    comments.closeOpenCommentBubble()
    interaction.clearSelection()
    // Moves and the release then arrive here even when the pointer leaves the slide.
    event.currentTarget.setPointerCapture(event.pointerId)
    const { clientX, clientY } = event
    const start = toSlidePoint(slide, event.currentTarget.getBoundingClientRect(), event)
    drag.current = { clientX, clientY, start }
  }
  const release = (event: PointerEvent): void => {
    const now = drag.current
    // Cleared before any early return, so no later move can continue a finished drag.
    drag.current = null
    setRegion(null)
    // Both sides must reach the minimum: 40 by 5 pixels is dropped, 6 by 6 counts. A release
    // without a press counts as too small as well.
    const isTooSmall =
      !now ||
      Math.abs(event.clientX - now.clientX) < MIN_SELECTION_SIZE_PX ||
      Math.abs(event.clientY - now.clientY) < MIN_SELECTION_SIZE_PX
    if (isTooSmall) return
    const marked = regionTo(event, now)
    const elements = getPresentationElementsInRegion({
      elements: slide.elements,
      region: marked,
      slide
    })
    // Leaves before the choice is reported, so the caller isn't told that choosing is over and the
    // next drag can try again.
    if (elements.length === 0) {
      toast.info(t("annotation_empty"))
      return
    }
    onChosen()
    void comments.selectRegion(commentSelection(slide, elements, marked))
  }
  return (
    <>
      <div
        className="pointer-events-auto absolute inset-0 cursor-crosshair touch-none"
        onPointerDown={press}
        onPointerMove={(event) => {
          // Without a press this is mere hovering, which marks nothing.
          if (drag.current) setRegion(regionTo(event, drag.current))
        }}
        onPointerUp={release}
        onPointerCancel={() => {
          // The browser took the pointer away, so the drag ends without a comment.
          drag.current = null
          setRegion(null)
        }}
      />
      {region && (
        <div
          className="absolute border-2 border-[#3b82f6] bg-[#3b82f6]/10"
          style={boundsStyle(region, slide)}
        />
      )}
    </>
  )
}

interface CommentBubbleProps {
  readonly slide: SlideState
  readonly region: SlideBounds
  /**
   * Spans the slide. Its rectangle turns the region from slide units into window pixels.
   */
  readonly layer: RefObject<HTMLElement | null>
  readonly children: ReactNode
}

/** Follows its region, wherever the slide is scrolled or sized to. */
function CommentBubble({ slide, region, layer, children }: CommentBubbleProps) {
  const [frame, setFrame] = useState<DOMRect | null>(null)
  // Measures before the browser paints, so the box doesn't appear a frame late.
  useLayoutEffect(() => {
    const element = layer.current
    if (!element) return undefined
    const measure = (): void => setFrame(element.getBoundingClientRect())
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(element)
    addEventListener("resize", measure)
    // Scroll events of inner containers don't bubble, but a capturing listener on the window hears
    // them.
    addEventListener("scroll", measure, { capture: true })
    return () => {
      observer.disconnect()
      removeEventListener("resize", measure)
      removeEventListener("scroll", measure, { capture: true })
    }
  }, [layer])
  // Whoever closed it by going elsewhere is there by then.
  useEffect(
    () => () => {
      // The empty dependency list keeps this to the unmount; a new measurement doesn't move the
      // focus.
      if (isFocusLost()) focusSlide()
    },
    []
  )
  // Nothing is drawn until the layer is measured. The body as parent keeps clipping or transformed
  // ancestors of the slide from affecting the fixed position.
  return (
    frame &&
    createPortal(
      <div className="fixed z-menu" style={bubbleStyle(region, slide, frame)}>
        {children}
      </div>,
      document.body
    )
  )
}
