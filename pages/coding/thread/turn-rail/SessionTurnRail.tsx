import { memo, useCallback, useEffect, useMemo, useRef, useState, type RefObject } from "react"
import { cn } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { ThreadItem } from "../../session/index.ts"
import { moveMarkerFocus } from "./moveMarkerFocus.ts"
import { sessionTurnRailTurns, type RailTurn } from "./railTurns.ts"
import { useTurnInView } from "./useTurnInView.ts"

interface SessionTurnRailProps {
  readonly items: readonly ThreadItem[]
  /** Around the conversation. */
  readonly frame: RefObject<HTMLElement | null>
  /** Shows the item in the conversation. Stays the same function: there may be thousands of markers. */
  readonly onSelect: (itemKey: string) => void
}

/** A marker for each turn, beside the conversation: where the reader is, and the way to the others. */
export function SessionTurnRail({ items, frame, onSelect }: SessionTurnRailProps) {
  const t = useTranslations("Code.session.thread")
  const turns = useMemo(() => sessionTurnRailTurns(items), [items])
  const { turnInView, selectedKey, select } = useTurnInView(items, frame)
  const [focusedKey, setFocusedKey] = useState<string | null>(null)
  const [pointed, setPointed] = useState<PointedMarker | null>(null)
  const choose = useCallback(
    (itemKey: string) => {
      select(itemKey)
      onSelect(itemKey)
    },
    [select, onSelect]
  )
  if (turns.length < 2) return null
  const current = turns.find(({ itemKey, turn }) =>
    selectedKey === null ? turn === turnInView : itemKey === selectedKey
  )
  const tabStop = turns.find(({ itemKey }) => itemKey === focusedKey) ?? current ?? turns[0]
  return (
    <nav
      aria-label={t("turns")}
      className="absolute inset-y-3 end-1 z-1 hidden flex-col justify-center select-none @min-[700px]/session:flex"
      onPointerLeave={() => setPointed(null)}
      onBlur={() => setPointed(null)}
    >
      <ol className="flex max-h-full [scrollbar-width:none] flex-col overflow-y-auto overscroll-contain">
        {turns.map((turn, index) => (
          <TurnMarker
            key={turn.itemKey}
            {...turn}
            index={index}
            count={turns.length}
            isCurrent={turn === current}
            isTabStop={turn === tabStop}
            onFocus={setFocusedKey}
            onPoint={setPointed}
            onChoose={choose}
          />
        ))}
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
}

interface PointedMarker {
  readonly preview: string
  /** In pixels, in the rail. */
  readonly top: number
}

interface TurnMarkerProps extends RailTurn {
  readonly index: number
  readonly count: number
  readonly isCurrent: boolean
  readonly isTabStop: boolean
  readonly onFocus: (itemKey: string) => void
  readonly onPoint: (marker: PointedMarker) => void
  readonly onChoose: (itemKey: string) => void
}

const TurnMarker = memo(function TurnMarker({
  itemKey,
  preview,
  index,
  count,
  isCurrent,
  isTabStop,
  onFocus,
  onPoint,
  onChoose
}: TurnMarkerProps) {
  const t = useTranslations("Code.session.thread")
  const button = useRef<HTMLButtonElement>(null)
  const label = preview || t("turn", { number: index + 1 })
  useEffect(() => {
    if (isCurrent) button.current?.scrollIntoView({ block: "nearest" })
  }, [isCurrent])
  const point = () => {
    const rail = button.current?.closest("nav")?.getBoundingClientRect()
    const own = button.current?.getBoundingClientRect()
    if (rail && own) {
      onPoint({ preview: label, top: own.top + own.height / 2 - rail.top })
    }
  }
  return (
    <li className="shrink-0">
      <button
        ref={button}
        type="button"
        aria-label={label}
        aria-current={isCurrent ? "location" : undefined}
        tabIndex={isTabStop ? 0 : -1}
        onPointerEnter={point}
        onFocus={() => {
          onFocus(itemKey)
          point()
        }}
        onClick={() => onChoose(itemKey)}
        onKeyDown={(event) => moveMarkerFocus(event, index, count)}
        className="group/marker flex h-2.5 w-6 items-center justify-end rounded-control px-1"
      >
        <span
          className={cn(
            "h-0.5 rounded-full transition-[width,background-color]",
            isCurrent
              ? "w-4 bg-(--text-default)"
              : "w-2.5 bg-(--border-control) group-hover/marker:w-4 group-hover/marker:bg-(--text-muted)"
          )}
        />
      </button>
    </li>
  )
})
