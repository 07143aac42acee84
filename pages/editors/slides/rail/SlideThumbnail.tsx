/*
 * Draws one slide as a button with its number, a button that inserts a slide behind it, and a line
 * where a dragged slide would go in. The button is watched for being near the view, and the costly
 * parts are mounted only then: the drawing, the drag area and the insert button. What is pressed
 * is handed to the parent together with the slide's id. The drawing is a component of its own
 * because the picture that follows the pointer in a drag uses it, too.
 */
import { useDraggable, useDroppable } from "@dnd-kit/core"
import { memo, type MouseEvent, useCallback } from "react"
import { cn, IconPlus, SivoSkeleton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { PresentationSlideMarkup } from "../../slides-presenter/index.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import { useSlideDrawing } from "../surface/useSlideDrawing.ts"
import { PresentationSlideHoverShade } from "./PresentationSlideHoverShade.tsx"
import { PresentationSlideNumberBadge } from "./PresentationSlideNumberBadge.tsx"
import { useIsNear } from "./useIsNear.ts"

interface SlideThumbnailProps {
  readonly slideId: string
  readonly slideNumber: number
  /**
   * Width divided by height. It gives the button its height before anything is drawn, so the list
   * does not jump when drawings come in.
   */
  readonly ratio: number
  readonly isActive: boolean
  /**
   * Draws the ring only. isActive sets the tab stop and aria-current, so several slides can be
   * selected while one is active.
   */
  readonly isSelected: boolean
  readonly isDragged: boolean
  readonly canDrag: boolean
  /** Of the words that say how to move it by keys. */
  readonly describedBy: string
  /** On which side a dragged slide would go in. */
  readonly insertion: "before" | "after" | null
  /** Beside each other in rows, and not below each other where there is room. */
  readonly isInGrid?: boolean
  /**
   * Gets the id, so one function can serve all thumbnails, and the event, from which held keys can
   * be read.
   */
  readonly onPress: (slideId: string, event: MouseEvent) => void
  /** Adds a slide behind this one. */
  readonly onInsertAfter?: ((slideId: string) => void) | undefined
}

/**
 * Only the active thumbnail can be reached with Tab, so a long deck is one stop and the arrow keys
 * do the rest. SlideRail finds the thumbnail to focus by its aria-current, which therefore must be
 * on one button at most.
 */
export const SlideThumbnail = memo(function SlideThumbnail({
  slideId,
  slideNumber,
  ratio,
  isActive,
  isSelected,
  isDragged,
  canDrag,
  describedBy,
  insertion,
  isInGrid = false,
  onPress,
  onInsertAfter
}: SlideThumbnailProps) {
  const t = useTranslations("Slides")
  const says = useTranslations("SlideRail")
  const { building } = useOpenDeck()
  const { isNear, observeNear } = useIsNear()
  return (
    <div className="group/slide relative">
      <button
        ref={observeNear}
        type="button"
        tabIndex={isActive ? 0 : -1}
        aria-current={isActive ? "true" : undefined}
        aria-label={t("slide", { number: slideNumber })}
        aria-describedby={canDrag ? describedBy : undefined}
        className={cn(
          "relative block w-full overflow-hidden rounded-control bg-white ring-1 ring-darker",
          isSelected && "ring-2 ring-brand",
          isDragged && "opacity-40"
        )}
        style={{ aspectRatio: ratio }}
        onClick={(event) => onPress(slideId, event)}
      >
        {isNear && <ThumbnailDrawing slideId={slideId} />}
        {building?.slideMark(slideNumber)}
        {/* Hundreds that can be dragged would hold the page up. The one on its way has to stay. */}
        {canDrag && (isNear || isDragged) && <DragArea slideId={slideId} />}
      </button>
      {!isInGrid && <PresentationSlideHoverShade isActive={isActive} />}
      <PresentationSlideNumberBadge slideNumber={slideNumber} />
      {onInsertAfter && isNear && (
        <button
          type="button"
          // By keys the toolbar adds slides.
          tabIndex={-1}
          aria-label={says("insert_after", { number: slideNumber })}
          title={says("insert_after", { number: slideNumber })}
          className="absolute end-1 bottom-1 rounded-full bg-card p-0.5 opacity-0 shadow-control transition-opacity group-hover/slide:opacity-100 motion-reduce:transition-none"
          onClick={() => onInsertAfter(slideId)}
        >
          <IconPlus className="size-3.5" />
        </button>
      )}
      {insertion && (
        <span
          data-insertion={insertion}
          className={cn(
            "pointer-events-none absolute inset-y-0 w-0.75 rounded-full bg-[#3b82f6]",
            isInGrid
              ? { before: "-start-2.5", after: "-end-2.5" }[insertion]
              : {
                  before: "-start-1.5 @2xl:inset-x-0 @2xl:-top-1.5 @2xl:bottom-auto",
                  after: "-end-1.5 @2xl:inset-x-0 @2xl:top-auto @2xl:-bottom-1.5"
                }[insertion],
            !isInGrid && "@2xl:h-0.75 @2xl:w-auto"
          )}
        />
      )}
    </div>
  )
})

/** Takes the presses that may become a drag, and the slides that are dropped here. */
function DragArea({ slideId }: { readonly slideId: string }) {
  // Both hooks take the plain slide id, since SlideRail looks up the ids of the dragged slide and
  // of the one below it in the same list.
  const { setNodeRef: setDraggable, listeners } = useDraggable({ id: slideId })
  const { setNodeRef: setDroppable } = useDroppable({ id: slideId })
  // Kept between renders: React would call a new ref function each time, first the old one with
  // null and then the new one with the element.
  const ref = useCallback(
    (element: HTMLElement | null) => {
      // One element is both what is dragged and what is dropped on. On unmounting, both get null.
      setDraggable(element)
      setDroppable(element)
    },
    [setDraggable, setDroppable]
  )
  // Lies over the whole button, but inside it, so a press that does not become a drag still
  // bubbles up as its click.
  return <span ref={ref} {...listeners} className="absolute inset-0" />
}

/**
 * Reads the drawing here and not in SlideThumbnail, so slides that are far from the view do not
 * ask for one. A skeleton fills the box as long as the drawing is null.
 */
export const ThumbnailDrawing = memo(function ThumbnailDrawing({
  slideId
}: {
  readonly slideId: string
}) {
  const { session } = useOpenDeck()
  const drawing = useSlideDrawing(slideId)
  if (drawing === null) return <SivoSkeleton className="size-full" />
  return (
    <PresentationSlideMarkup
      svg={drawing}
      resources={session.resources}
      className="pointer-events-none absolute inset-0"
    />
  )
})
