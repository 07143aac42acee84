/*
 * Shows the whole deck as a grid in which several slides are chosen, moved, duplicated or deleted
 * by pointer, keys or toolbar. The stored choice is held against the slides shown at each render,
 * and what comes out, `selectedIds`, is what every action works on. A drop and a stepping key both
 * end in `moveChosen`, which shows the new order first and then sends it. A committed action
 * reports the slide to go on with through `onSelect`, and a fresh focus wish then takes the focus
 * to the slide marked as current.
 */
import { Direction } from "radix-ui"
import {
  type KeyboardEvent,
  type MouseEvent,
  useId,
  useLayoutEffect,
  useRef,
  useState
} from "react"
import { PRESENTATION_MAX_SLIDE_COUNT } from "#shared/records/presentations/index.ts"
import {
  IconDuplicate,
  IconMagnifierMinus,
  IconMagnifierPlus,
  IconTrash,
  SivoButton,
  toast
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { useOpenDeck } from "../../session/DeckSessionContext.ts"
import { runHistoryKey } from "../../session/runHistoryKey.ts"
import { ToolButton } from "../../tools/ToolButton.tsx"
import { SlideDragArea, type SlideDrag } from "../SlideDragArea.tsx"
import { SlideThumbnail } from "../SlideThumbnail.tsx"
import { useFollowingFocus } from "../useFollowingFocus.ts"
import { useMovedSlides } from "../useMovedSlides.ts"
import { useSlideActions } from "../useSlideActions.ts"
import {
  gapIndexOf,
  gridTargetIndex,
  groupDropSlideNumber,
  groupStepSlideNumber
} from "./sorterPlaces.ts"
import { onlySlide, selectSlides } from "./sorterSelection.ts"

/** How many slides stand in a row: a number, or as many as can be told apart. */
export type SorterColumns = number | "auto-fill"
export const PRESENTATION_SORTER_DEFAULT_COLUMNS: SorterColumns = "auto-fill"
/**
 * Only a fixed number is held against this. With "auto-fill" the width decides.
 */
const MOST_COLUMNS = 10

interface PresentationSlideSorterProps {
  readonly activeId: string
  readonly columns: SorterColumns
  readonly onColumnsChange: (columns: SorterColumns) => void
  readonly onSelect: (slideId: string) => void
  readonly onClose: () => void
}

/** All slides at once, to put several of them in order. */
export function PresentationSlideSorter({
  activeId,
  columns,
  onColumnsChange,
  onSelect,
  onClose
}: PresentationSlideSorterProps) {
  const t = useTranslations("SlideRail.sorter")
  const { session } = useOpenDeck()
  const { slides, moveSlides } = useMovedSlides()
  const direction = Direction.useDirection()
  const list = useRef<HTMLOListElement>(null)
  const describedBy = useId()
  // Read on the first render only: when the active slide changes from outside, the choice stays as
  // long as one of its slides is left.
  const [chosen, setChosen] = useState(() => onlySlide(activeId))
  // From 0 to the number of slides. It needs `overId` beside it, since the gap behind one slide is
  // also the gap before the next.
  const [gap, setGap] = useState<number | null>(null)
  const [overId, setOverId] = useState<string | null>(null)
  const [draggedId, setDraggedId] = useState<string | null>(null)
  /** A new record each time that the focus has to follow the slide. */
  const [focusWish, setFocusWish] = useState<object>({})
  const { onSlideAction, announcement } = useSlideActions(onSelect)
  // In the order shown, which may run ahead of the deck during a move. All places below count in
  // it.
  const slideIds = slides.map(({ slideId }) => slideId)
  // Filtering the deck's list, not the set, puts the ids in slide order whatever order they were
  // pressed in, and drops slides that are gone.
  const known = slideIds.filter((slideId) => chosen.ids.has(slideId))
  // An undo may have taken all of them.
  const selectedIds = known.length > 0 ? known : [activeId]
  const selection = new Set(selectedIds)

  // An object is always truthy, so this runs on mount too. Each new `{}` is another identity, so
  // the same slide can be focused twice in a row.
  useLayoutEffect(() => {
    if (focusWish) list.current?.querySelector<HTMLElement>("[aria-current]")?.focus()
  }, [focusWish])

  useFollowingFocus(list, activeId)

  // Other columns break the rows elsewhere, which can push the active slide out of view. With
  // "nearest" nothing scrolls when it is still visible.
  useLayoutEffect(() => {
    if (columns) list.current?.querySelector("[aria-current]")?.scrollIntoView({ block: "nearest" })
  }, [columns])

  // The computed style lists the real tracks, so "160px 160px 160px" gives 3 even when the columns
  // are set to "auto-fill".
  const countColumns = (): number =>
    list.current ? getComputedStyle(list.current).gridTemplateColumns.split(" ").length : 1

  const selectFrom = (
    slideId: string,
    how: { readonly isRange: boolean; readonly isToggle: boolean }
  ): void => {
    // Hands over `selection` and not `chosen.ids`, so that a toggle starts from what is seen and
    // ids of deleted slides don't linger.
    setChosen(selectSlides({ anchorId: chosen.anchorId, ids: selection }, slideIds, slideId, how))
    onSelect(slideId)
  }
  // The first click of a double click has already chosen the slide, so the second only has to
  // close.
  const press = (slideId: string, event: MouseEvent): void => {
    if (event.detail === 2) onClose()
    else selectFrom(slideId, { isRange: event.shiftKey, isToggle: event.ctrlKey || event.metaKey })
  }

  // The first wish falls into the same render as the new order, so the focus lands on the slide at
  // its new place. The second follows the deck's answer. When the order would stay the same,
  // `moveSlides` never calls back: nothing is sent and the focus isn't touched.
  const moveChosen = (ids: readonly string[], toSlideNumber: number): Promise<void> =>
    moveSlides(ids, toSlideNumber, async () => {
      setFocusWish({})
      await onSlideAction({ kind: "slide.moveMany", slideIds: [...ids], toSlideNumber })
      setFocusWish({})
    })
  // Counts all copies beforehand. Were the limit 12, a deck of 10 could take copies of two chosen
  // slides but not of three.
  const duplicateSelected = async (): Promise<void> => {
    if (slides.length + selectedIds.length > PRESENTATION_MAX_SLIDE_COUNT) {
      toast.warning(t("slide_limit_reached", { max: PRESENTATION_MAX_SLIDE_COUNT }))
      return
    }
    await onSlideAction({ kind: "slide.duplicateMany", slideIds: selectedIds })
    setFocusWish({})
  }
  // One slide has to stay. In a deck of one the active slide counts as chosen, so 1 < 1 forbids
  // it.
  const canDelete = selectedIds.length < slides.length
  const deleteSelected = async (): Promise<void> => {
    await onSlideAction({ kind: "slide.deleteMany", slideIds: selectedIds })
    setFocusWish({})
  }

  // Only keys that were used are stopped. The others, and all with Alt, go on to the browser and
  // to handlers further out.
  const pressKey = (event: KeyboardEvent): void => {
    if (event.altKey || !runKey(event)) return
    event.preventDefault()
    event.stopPropagation()
  }
  // Says whether the key was used, which isn't the same as whether something changed: an arrow at
  // the end of the deck still counts as used.
  const runKey = (event: KeyboardEvent): boolean => {
    const { key } = event
    const index = slideIds.indexOf(activeId)
    const place = { columns: countColumns(), count: slides.length, direction, index }
    const target = gridTargetIndex({ ...place, key })
    if (event.ctrlKey || event.metaKey) {
      if (runHistoryKey(session, event)) return true
      if (key.toLowerCase() === "a") {
        setChosen({ anchorId: chosen.anchorId, ids: new Set(slideIds) })
        return true
      }
      // Home and End have a target too, but with Ctrl or Cmd they are left alone.
      if (!key.startsWith("Arrow") || target === undefined) return false
      // Up and down move the group by one slide here, not by a row. From right to left, the left
      // arrow leads on.
      const isOn = key === "ArrowDown" || key === (direction === "ltr" ? "ArrowRight" : "ArrowLeft")
      const toSlideNumber = groupStepSlideNumber(slideIds, selection, isOn ? 1 : -1)
      if (toSlideNumber !== null) void moveChosen(selectedIds, toSlideNumber)
      return true
    }
    // Moves and deletions were sent as they were made, so Escape takes nothing back.
    if (key === "Escape" || key === "Enter") {
      onClose()
      return true
    }
    if (key === "Delete" || key === "Backspace") {
      if (canDelete) void deleteSelected()
      return true
    }
    // No target means a key that the grid doesn't know, and it is passed on.
    const slideId = target === undefined ? undefined : slideIds[target]
    if (slideId === undefined) return false
    selectFrom(slideId, { isRange: event.shiftKey, isToggle: false })
    setFocusWish({})
    return true
  }

  // Null clears all three marks.
  const follow = (drag: SlideDrag | null): void => {
    const activeId = drag && String(drag.active.id)
    setDraggedId(activeId)
    setGap(drag && gapIndexOf(drag, slideIds, direction))
    setOverId(drag?.over ? String(drag.over.id) : null)
    // What isn't chosen goes alone.
    if (activeId !== null && !selection.has(activeId)) setChosen(onlySlide(activeId))
  }
  // Works the gap out anew from the drop itself. With b and c chosen among a to e, a drop into gap
  // 4 has a and d before it, so the group goes to number 3. Without a gap the order stays.
  const drop = (drag: SlideDrag): void => {
    const draggedId = String(drag.active.id)
    const ids = selection.has(draggedId) ? selectedIds : [draggedId]
    const gap = gapIndexOf(drag, slideIds, direction)
    if (gap !== null) void moveChosen(ids, groupDropSlideNumber(slideIds, new Set(ids), gap))
  }
  /** Beside the slide below the pointer: the next one may begin another row. */
  const insertionAt = (place: number): "before" | "after" | null => {
    // For the slide below the pointer the gap is either its place or the one after, so what isn't
    // "before" is "after".
    if (gap === null || slideIds[place] !== overId) return null
    return gap === place ? "before" : "after"
  }

  // A step in the toolbar starts from the columns really shown: "auto-fill" with 6 in a row
  // becomes a fixed 7 or 5. Fixed columns may shrink to 0 to fit the width, while "auto-fill"
  // needs a real minimum to count by.
  return (
    <SlideDragArea
      place={list}
      slideIds={slideIds}
      describedBy={describedBy}
      count={selectedIds.length}
      onFollow={follow}
      onDrop={drop}
    >
      <SorterToolbar
        count={selectedIds.length}
        canDelete={canDelete}
        columns={columns}
        onColumnsStep={(step) => onColumnsChange(Math.max(1, countColumns() + step))}
        onDuplicate={() => void duplicateSelected()}
        onDelete={() => void deleteSelected()}
        onClose={onClose}
      />
      <ol
        ref={list}
        aria-label={t("label")}
        className="grid min-h-0 flex-1 content-start gap-4 overflow-auto bg-muted p-4"
        style={{
          gridTemplateColumns: `repeat(${columns}, minmax(${columns === "auto-fill" ? "10rem" : 0}, 1fr))`
        }}
        onKeyDown={pressKey}
      >
        {slides.map(({ slideId, width, height }, place) => (
          <li key={slideId}>
            <SlideThumbnail
              slideId={slideId}
              slideNumber={place + 1}
              ratio={width / height}
              isActive={slideId === activeId}
              isSelected={selection.has(slideId)}
              isDragged={draggedId !== null && selection.has(slideId)}
              canDrag
              describedBy={describedBy}
              insertion={insertionAt(place)}
              isInGrid
              onPress={press}
            />
          </li>
        ))}
      </ol>
      <p className="sr-only" aria-live="polite">
        {announcement}
      </p>
    </SlideDragArea>
  )
}

interface SorterToolbarProps {
  /** How many slides are chosen. */
  readonly count: number
  readonly canDelete: boolean
  readonly columns: SorterColumns
  /**
   * 1 adds a column, which makes the slides smaller, so zooming out is the positive step.
   */
  readonly onColumnsStep: (step: -1 | 1) => void
  readonly onDuplicate: () => void
  readonly onDelete: () => void
  readonly onClose: () => void
}

function SorterToolbar({
  count,
  canDelete,
  columns,
  onColumnsStep,
  onDuplicate,
  onDelete,
  onClose
}: SorterToolbarProps) {
  const t = useTranslations("SlideRail.sorter")
  const says = useTranslations("Slides.zoom")
  return (
    <div
      className="flex items-center gap-1 border-b border-default p-1 ps-3"
      // The keys go on being for the slides.
      onMouseDown={(event) => event.preventDefault()}
    >
      <p className="me-auto text-ui-sm text-muted">{t("selected", { count })}</p>
      <ToolButton
        icon={IconMagnifierMinus}
        label={says("out")}
        isDisabled={columns !== "auto-fill" && columns >= MOST_COLUMNS}
        onClick={() => onColumnsStep(1)}
      />
      <ToolButton
        icon={IconMagnifierPlus}
        label={says("in")}
        isDisabled={columns === 1}
        onClick={() => onColumnsStep(-1)}
      />
      <SivoButton variant="ghost" size="sm" icon={IconDuplicate} onClick={onDuplicate}>
        {t("duplicate")}
      </SivoButton>
      <SivoButton
        variant="ghost"
        size="sm"
        icon={IconTrash}
        isDisabled={!canDelete}
        onClick={onDelete}
      >
        {t("delete")}
      </SivoButton>
      <SivoButton variant="secondary" size="sm" onClick={onClose}>
        {t("done")}
      </SivoButton>
    </div>
  )
}
