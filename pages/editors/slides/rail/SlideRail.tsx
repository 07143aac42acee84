/*
 * Shows the slides of a deck as a list of thumbnails and turns keys, presses, drags and menu
 * choices into changes of the deck. The active slide comes from the parent, and choosing another
 * goes back through onSelect. Additions, deletions and moves run through act, which also decides
 * whether the focus is put back on the active thumbnail. A right click selects the slide first, so
 * the menu works on the active one. Keys and drags both end in moveSlide, with slide numbers
 * counted from 1.
 */
import { Direction } from "radix-ui"
import {
  type KeyboardEvent,
  useId,
  useDeferredValue,
  useLayoutEffect,
  useRef,
  useState
} from "react"
import {
  isFocusLost,
  SivoContextMenu,
  SivoContextMenuContent,
  SivoContextMenuTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ClipboardMenuItems, useChosenClipboardCommand } from "../clipboard/ClipboardMenuItems.tsx"
import { usePresentationSlideClipboard } from "../clipboard/usePresentationSlideClipboard.ts"
import { SlideMenuItems } from "../menus/SlideMenuItems.tsx"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import { runHistoryKey } from "../session/runHistoryKey.ts"
import { computeKeyboardMove, targetIndex } from "./railKeys.ts"
import { SlideDragArea, type SlideDrag } from "./SlideDragArea.tsx"
import type { SlideIntent } from "./slideFocus.ts"
import { SlideThumbnail } from "./SlideThumbnail.tsx"
import { useFollowingFocus } from "./useFollowingFocus.ts"
import { useMovedSlides } from "./useMovedSlides.ts"
import { useSlideActions } from "./useSlideActions.ts"

/**
 * How many slides behind the active one the first render takes along.
 */
const SLIDES_AT_FIRST = 40

interface SlideRailProps {
  readonly activeId: string
  readonly onSelect: (slideId: string) => void
}

/**
 * Keeps ids only, so that follow can compare two states by value. overId is null while the pointer
 * is outside the list.
 */
interface Drag {
  readonly activeId: string
  readonly overId: string | null
}

/** All slides, small: beside the one that is worked on, or below it where the panel is narrow. */
export function SlideRail({ activeId, onSelect }: SlideRailProps) {
  const t = useTranslations("Slides")
  const { session, canEdit } = useOpenDeck()
  const { slides, moveSlides } = useMovedSlides()
  const direction = Direction.useDirection()
  const list = useRef<HTMLOListElement>(null)
  const describedBy = useId()
  const [drag, setDrag] = useState<Drag | null>(null)
  /** A new record each time that the focus has to follow the slide. */
  const [focusWish, setFocusWish] = useState<object | null>(null)
  const { onSlideAction, announcement } = useSlideActions(onSelect)
  const slideIds = slides.map(({ slideId }) => slideId)
  // Is -1 when the active slide is not among the slides, and the uses below have to bear that.
  const at = slideIds.indexOf(activeId)
  // Nobody sees the others at once: they come while the first ones can be looked at.
  const isWhole = useDeferredValue(true, false)
  // Counts from the active slide, so that it is in the list from the first render and can be
  // focused and scrolled to: with the tenth active, at is 9 and 49 slides are shown.
  const shownSlides = isWhole ? slides : slides.slice(0, Math.max(at, 0) + SLIDES_AT_FIRST)

  // Runs after the render, when aria-current is already on the new active slide. A boolean would
  // not do as a wish: setting true twice would not run this again.
  useLayoutEffect(() => {
    if (focusWish) list.current?.querySelector<HTMLElement>("[aria-current]")?.focus()
  }, [focusWish])

  useFollowingFocus(list, activeId)

  // A slide that is in full view stays where it is. With at as -1 there is no child, and nothing
  // scrolls.
  useLayoutEffect(() => {
    list.current?.children[at]?.scrollIntoView({ block: "nearest", inline: "nearest" })
  }, [at])

  // What is moved within the page, or leaves it, loses the focus.
  const act = async (intent: SlideIntent): Promise<void> => {
    // Has to be read before the change, which may take the focused thumbnail out of the page.
    const hadFocus = list.current?.contains(document.activeElement) ?? false
    if (hadFocus && intent.kind === "slide.move") setFocusWish({})
    await onSlideAction(intent)
    // While the change was awaited, someone may have gone on to another field. The focus is then
    // left there, and comes back only if it is lost or still in the list.
    if (hadFocus && (isFocusLost() || list.current?.contains(document.activeElement)))
      setFocusWish({})
  }
  usePresentationSlideClipboard(list, slides[at], act)

  const { choose, runChosen } = useChosenClipboardCommand()

  const moveSlide = async (slideId: string, toSlideNumber: number): Promise<void> => {
    if (!canEdit) return
    await moveSlides([slideId], toSlideNumber, () =>
      act({ kind: "slide.move", slideId, toSlideNumber })
    )
  }

  const insertSlideAfter = (afterSlideId: string): void => {
    // One press on a slow deck adds one slide.
    if (!session.isBusy) void act({ kind: "slide.add", afterSlideId, placement: "insert" })
  }

  // A key that runKey has no use for keeps its default and goes on to outer handlers, as does
  // everything pressed with Alt.
  const press = (event: KeyboardEvent): void => {
    if (event.altKey || !runKey(event)) return
    event.preventDefault()
    event.stopPropagation()
  }
  // Tells whether the key was used. The branch for Ctrl and Meta returns in every case, so
  // Ctrl+Delete never deletes a slide here.
  const runKey = (event: KeyboardEvent): boolean => {
    const { key } = event
    if (event.ctrlKey || event.metaKey) {
      if (canEdit && runHistoryKey(session, event)) return true
      // The index becomes a number: from the second of five, Ctrl+ArrowDown calls this with 2 and
      // gets 3.
      const toSlideNumber = computeKeyboardMove(at + 1, key, slides.length, direction)
      if (toSlideNumber !== null) void moveSlide(activeId, toSlideNumber)
      return toSlideNumber !== null
    }
    // The last remaining slide is not deleted.
    if ((key === "Delete" || key === "Backspace") && canEdit && slides.length > 1) {
      void act({ kind: "slide.delete", slideId: activeId })
      return true
    }
    const target = targetIndex(key, at, slides.length, direction)
    // At the ends the target may be -1 or slides.length, where there is no slide to select.
    const slide = target === undefined ? undefined : slides[target]
    if (slide) {
      onSelect(slide.slideId)
      setFocusWish({})
    }
    // Also true beyond the ends, so that an arrow key on the first or last slide counts as used
    // and does not scroll the list.
    return target !== undefined
  }

  const follow = (next: SlideDrag | null): void => {
    const activeId = next && String(next.active.id)
    const overId = next?.over ? String(next.over.id) : null
    // It is told of each move of the pointer.
    setDrag((now) =>
      now?.activeId === activeId && now?.overId === overId
        ? now
        : activeId === null
          ? null
          : { activeId, overId }
    )
  }
  // The slide takes the number of the one it is dropped on: in abcde, a dropped on c gets 3, which
  // makes bcade. Outside the list over is null and nothing moves.
  const drop = ({ active, over }: SlideDrag): void => {
    if (over) void moveSlide(String(active.id), slideIds.indexOf(String(over.id)) + 1)
  }
  const draggedAt = drag ? slideIds.indexOf(drag.activeId) : -1
  // The mark has to agree with drop. Dragged from index 0 over index 2, the slide ends up behind
  // that one, so "after"; from 3 over 1 it ends up in front, so "before". The dragged slide itself
  // gets no mark.
  const insertionAt = (place: number): "before" | "after" | null => {
    if (drag?.overId !== slideIds[place] || place === draggedAt) return null
    return place > draggedAt ? "after" : "before"
  }

  return (
    <SlideDragArea
      place={list}
      slideIds={slideIds}
      describedBy={describedBy}
      onFollow={follow}
      onDrop={drop}
    >
      <SivoContextMenu>
        <SivoContextMenuTrigger asChild disabled={!canEdit}>
          <ol
            ref={list}
            aria-label={t("slides")}
            className="flex shrink-0 gap-2 overflow-auto border-t border-default p-2 @2xl:w-40 @2xl:flex-col @2xl:border-t-0 @2xl:border-e"
            onKeyDown={press}
          >
            {shownSlides.map(({ slideId, width, height }, place) => (
              <li
                key={slideId}
                className="w-24 shrink-0 @2xl:w-auto"
                onContextMenu={() => onSelect(slideId)}
              >
                <SlideThumbnail
                  slideId={slideId}
                  slideNumber={place + 1}
                  ratio={width / height}
                  isActive={slideId === activeId}
                  isSelected={slideId === activeId}
                  isDragged={slideId === drag?.activeId}
                  canDrag={canEdit}
                  describedBy={describedBy}
                  insertion={insertionAt(place)}
                  onPress={onSelect}
                  onInsertAfter={canEdit ? insertSlideAfter : undefined}
                />
              </li>
            ))}
          </ol>
        </SivoContextMenuTrigger>
        <SivoContextMenuContent
          onCloseAutoFocus={(event) => {
            // Keeps the menu from placing the focus itself. The active thumbnail gets it first,
            // and the chosen command runs after that, with the focus back in the list.
            event.preventDefault()
            list.current?.querySelector<HTMLElement>("[aria-current]")?.focus()
            void runChosen()
          }}
        >
          <ClipboardMenuItems onChoose={choose} canCopy />
          <SlideMenuItems slideId={activeId} onSlideAction={act} />
        </SivoContextMenuContent>
      </SivoContextMenu>
      <p className="sr-only" aria-live="polite">
        {announcement}
      </p>
    </SlideDragArea>
  )
}
