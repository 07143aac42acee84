/*
 * Draws a column of markers, one for each turn, and keeps it in step with the conversation.
 * `useTurnInView` tells which turn is read or was chosen, from which the index of the current
 * marker follows. `useShownMarkers` scrolls the column to that index and limits how many markers
 * are rendered, with gaps holding the place of the others. Markers report focus, pointing and
 * choice upwards through callbacks that stay the same, so that a change renders anew only the
 * markers it concerns.
 */
import { memo, useCallback, useRef, useState, type RefObject } from "react"
import { cn } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { moveMarkerFocus } from "./moveMarkerFocus.ts"
import type { ItemOfTurn, RailTurn } from "./railTurns.ts"
import { MARKER_HEIGHT, useShownMarkers } from "./useShownMarkers.ts"
import { useTurnInView } from "./useTurnInView.ts"

interface TurnRailProps {
  readonly turns: readonly RailTurn[]
  /** The items that belong to them, or those that they begin with alone. */
  readonly items: readonly ItemOfTurn[]
  /** Around the conversation. */
  readonly frame: RefObject<HTMLElement | null>
  /** Shows the item in the conversation. Stays the same function: there may be thousands of markers. */
  readonly onSelect: (itemKey: string) => void
  /** Of the turn that belongs to what is open beside the conversation. */
  readonly markedKey?: string | null
}

/** A marker for each turn, beside the conversation: where the reader is, and the way to the others. */
export const TurnRail = memo(function TurnRail({
  turns,
  items,
  frame,
  onSelect,
  markedKey = null
}: TurnRailProps) {
  const t = useTranslations("Code.session.thread")
  // A chosen key lasts until a later read finds its item out of sight; after that the turn in view
  // decides again.
  const { turnInView, selectedKey, select } = useTurnInView(items, frame)
  const [focusedKey, setFocusedKey] = useState<string | null>(null)
  const [pointed, setPointed] = useState<PointedMarker | null>(null)
  // Selects first, so that the marker becomes current without waiting for the conversation to
  // scroll. It is the same function only for as long as `onSelect` is, and each marker gets it as
  // a prop.
  const choose = useCallback(
    (itemKey: string) => {
      select(itemKey)
      onSelect(itemKey)
    },
    [select, onSelect]
  )
  // A chosen marker goes before the turn in view, which may be another one when the chosen item
  // cannot reach the reading line. The result is -1 when nothing matches, as before the first
  // read; then no marker is current and the rail does not scroll.
  const current = turns.findIndex(({ itemKey, turn }) =>
    selectedKey === null ? turn === turnInView : itemKey === selectedKey
  )
  // With 1000 turns and `from` at 300, `until` is 700: markers 300 to 699 are rendered, between
  // two gaps of 3000 pixels each, so the scroll height stays that of all 1000.
  const { list, from, until, followScroll, focus } = useShownMarkers(turns.length, current)
  // Has to stay below the hooks, which React needs in the same order at each render, also when the
  // number of turns grows past one.
  if (turns.length < 2) return null
  const shown = turns.slice(from, until)
  // Tab enters the rail at one marker, and the arrow keys lead on from there. The marker focused
  // last comes first, as its key outlives the blur; then the current one, then the first rendered.
  // `current` counts from the first turn but `shown` from `from`: with 450 and 300 it is
  // `shown[150]`. An index outside the rendered part gives undefined and falls through.
  const tabStop =
    shown.find(({ itemKey }) => itemKey === focusedKey) ?? shown[current - from] ?? shown[0]
  return (
    <nav
      aria-label={t("turns")}
      className="absolute inset-y-3 end-1 z-1 hidden flex-col justify-center select-none @min-[700px]/session:flex"
      onPointerLeave={() => setPointed(null)}
      onBlur={() => setPointed(null)}
    >
      <ol
        ref={list}
        className="flex max-h-full [scrollbar-width:none] flex-col overflow-y-auto overscroll-contain"
        onScroll={followScroll}
      >
        <Gap count={from} />
        {shown.map((turn, index) => (
          <TurnMarker
            key={turn.itemKey}
            {...turn}
            index={from + index}
            count={turns.length}
            isCurrent={from + index === current}
            isMarked={turn.itemKey === markedKey}
            isTabStop={turn === tabStop}
            onFocus={setFocusedKey}
            onPoint={setPointed}
            onChoose={choose}
            onMoveFocus={focus}
          />
        ))}
        <Gap count={turns.length - until} />
      </ol>
      {pointed && (
        <p
          aria-hidden
          dir="auto"
          style={{ top: pointed.top }}
          className="pointer-events-none absolute end-full me-2 line-clamp-3 w-max max-w-72 -translate-y-1/2 rounded-card-md bg-overlay px-3 py-2 text-ui-sm wrap-anywhere shadow-menu ring-1 ring-darker"
        >
          {pointed.preview}
        </p>
      )}
    </nav>
  )
})

/** In place of markers that are not rendered. */
const Gap = ({ count }: { readonly count: number }) => (
  <li aria-hidden className="shrink-0" style={{ height: count * MARKER_HEIGHT }} />
)

interface PointedMarker {
  readonly preview: string
  /** In pixels, in the rail. */
  readonly top: number
}

interface TurnMarkerProps extends RailTurn {
  readonly index: number
  readonly count: number
  readonly isCurrent: boolean
  readonly isMarked: boolean
  readonly isTabStop: boolean
  readonly onFocus: (itemKey: string) => void
  readonly onPoint: (marker: PointedMarker) => void
  readonly onChoose: (itemKey: string) => void
  readonly onMoveFocus: (index: number) => void
}

/**
 * Memoized, since hundreds may be rendered at once: an object or function made anew at each render
 * and passed in here would defeat that. The rail counts on each marker being `MARKER_HEIGHT`
 * pixels high, so the height of the button and that constant have to change together.
 */
const TurnMarker = memo(function TurnMarker({
  itemKey,
  preview,
  index,
  count,
  isCurrent,
  isMarked,
  isTabStop,
  onFocus,
  onPoint,
  onChoose,
  onMoveFocus
}: TurnMarkerProps) {
  const t = useTranslations("Code.session.thread")
  const button = useRef<HTMLButtonElement>(null)
  // A turn without text to preview is called by its number, counted from one.
  const label = preview || t("turn", { number: index + 1 })
  // Measures the marker when it is pointed at, as its place depends on how far the list is
  // scrolled. The result is the middle of the marker relative to the `nav`, in which the preview
  // is positioned: a marker 10 high at 300, in a rail that begins at 100, gives 205.
  const point = () => {
    const rail = button.current?.closest("nav")?.getBoundingClientRect()
    const own = button.current?.getBoundingClientRect()
    if (rail && own) {
      onPoint({ preview: label, top: own.top + own.height / 2 - rail.top })
    }
  }
  return (
    <li aria-setsize={count} aria-posinset={index + 1} className="shrink-0">
      <button
        ref={button}
        type="button"
        aria-label={label}
        aria-current={isCurrent ? "location" : undefined}
        tabIndex={isTabStop ? 0 : -1}
        onPointerEnter={point}
        onFocus={() => {
          // Makes this marker the tab stop; the call after it shows the preview to keyboard users
          // too.
          onFocus(itemKey)
          point()
        }}
        onClick={() => onChoose(itemKey)}
        onKeyDown={(event) => moveMarkerFocus(event, index, count, onMoveFocus)}
        className="group/marker flex h-2.5 w-6 items-center justify-end rounded-control px-1"
      >
        <span
          // Another width would lay out all markers anew, in each frame of its way there.
          className={cn(
            "h-0.5 w-4 origin-right rounded-full transition-[scale,background-color] rtl:origin-left",
            isCurrent
              ? "bg-(--text-default)"
              : "scale-x-62 bg-(--border-control) group-hover/marker:scale-x-100 group-hover/marker:bg-(--text-muted)",
            isMarked && "bg-ribbon"
          )}
        />
      </button>
    </li>
  )
})
