import { type ReactNode, type RefObject, useLayoutEffect, useRef } from "react"
import { createPortal } from "react-dom"
import type { SpreadsheetRange } from "#engines/spreadsheet/index.ts"
import { spreadsheetCommands } from "#shared/desktop/keybindings/index.ts"
import { IconChatBubblePlus } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useSivoHandleKeybinding } from "../../../base/keybindings/index.ts"
import type { SpreadsheetSelection } from "../charts/selections.ts"
import { getSpreadsheetCommentBubbleStyle } from "../overlays/overlayStyles.ts"
import type { PlacedRect, Rect } from "../overlays/placedRect.ts"
import type { DrawingLayout } from "../overlays/useDrawingLayout.ts"
import { useRangeLayout } from "./useRangeLayout.ts"
import type { WorkbookComments } from "./WorkbookComments.ts"

interface SheetCommentsProps {
  readonly comments: WorkbookComments
  readonly sheetName: string
  /** What a new comment would be about. */
  readonly selection: SpreadsheetSelection | null
  /** Whoever moves through the cells by keys has a key for comments, too. */
  readonly isOffered: boolean
  readonly layout: DrawingLayout
  readonly containerRef: RefObject<HTMLElement | null>
}

/** Comments on cells and charts of one sheet, over them. */
export function SheetComments({
  comments: { comments, open, box, select, openCommentBubble },
  sheetName,
  selection,
  isOffered,
  layout,
  containerRef
}: SheetCommentsProps) {
  useSivoHandleKeybinding({
    keybinding: spreadsheetCommands.commentOnSelection,
    enabled: selection !== null,
    handler: () => {
      if (selection) select(selection)
    }
  })
  const isHere = (anchor: SpreadsheetSelection): boolean => anchor.sheetName === sheetName
  return (
    <>
      {comments.map(({ id, instruction, anchor }, place) =>
        isHere(anchor) ? (
          <CommentMark
            key={id}
            anchor={anchor}
            number={place + 1}
            instruction={instruction}
            layout={layout}
            onOpen={() => openCommentBubble(id)}
          />
        ) : null
      )}
      {open && isHere(open) && (
        <>
          {open.ranges.map((range) => (
            <RangeFrame key={toKey(range)} range={range} layout={layout} />
          ))}
          <CommentBubble range={open.ranges[0]!} layout={layout} containerRef={containerRef}>
            {box}
          </CommentBubble>
        </>
      )}
      {!open && isOffered && selection && isHere(selection) && (
        <CommentOffer
          range={selection.ranges.at(-1)!}
          isChart={selection.selection?.type === "chart"}
          layout={layout}
          onPress={() => select(selection)}
        />
      )}
    </>
  )
}

const toKey = (range: SpreadsheetRange): string => Object.values(range).join(" ")

interface RangeProps {
  readonly range: SpreadsheetRange
  readonly layout: DrawingLayout
}

/** What a comment is about. */
function RangeFrame({ range, layout }: RangeProps) {
  const elementRef = useRangeLayout(range, layout, ({ left, top, width, height }) => ({
    left,
    top,
    width,
    height
  }))
  return (
    <div
      ref={elementRef}
      className="absolute border-2 border-[#3b82f6] bg-[#3b82f6]/10"
      style={{ display: "none" }}
    />
  )
}

/** Half of a mark, in pixels. */
const MARK_RADIUS = 6

/** On the corner of a range, where four cells meet: a small mark covers no text of any. */
const placeAtCorner = ({ left, top, width, clipRect }: PlacedRect) => ({
  left: Math.min(left + width, clipRect.left + clipRect.width - MARK_RADIUS),
  top
})

interface CommentMarkProps {
  readonly anchor: SpreadsheetSelection
  readonly number: number
  readonly instruction: string
  readonly layout: DrawingLayout
  readonly onOpen: () => void
}

function CommentMark({ anchor, number, instruction, layout, onOpen }: CommentMarkProps) {
  const t = useTranslations("Spreadsheet.comments")
  const elementRef = useRangeLayout<HTMLButtonElement>(anchor.ranges[0]!, layout, placeAtCorner)
  return (
    <>
      {anchor.ranges.map((range) => (
        <RangeFrame key={toKey(range)} range={range} layout={layout} />
      ))}
      <button
        ref={elementRef}
        type="button"
        aria-label={t("mark", { number, place: anchor.label, instruction })}
        title={instruction}
        className="pointer-events-auto absolute size-3 -translate-1/2 rounded-full border border-[white] bg-[#1d4ed8]"
        style={{ display: "none" }}
        onClick={onOpen}
      />
    </>
  )
}

/** Beside it, a column can still be taken by its edge. */
const EDGE_WIDTH = 5
const OFFER_SIZE = 20

interface CommentOfferProps extends RangeProps {
  readonly isChart: boolean
  readonly onPress: () => void
}

/** Nobody has asked for it, so it covers no cell: it stands in the header of the last column, or within the chart. */
function CommentOffer({ range, isChart, layout, onPress }: CommentOfferProps) {
  const t = useTranslations("Spreadsheet.comments")
  const elementRef = useRangeLayout<HTMLButtonElement>(range, layout, (rect, getRangeRect) => {
    const left = rect.left + rect.width - OFFER_SIZE - EDGE_WIDTH
    if (isChart) return { left, top: rect.top + OFFER_SIZE + EDGE_WIDTH }
    // Frozen rows lie between the header and the cells that scroll.
    const first = getRangeRect({ ...range, startRow: 0, endRow: 0 })
    return { left, top: (first ?? rect).clipRect.top }
  })
  return (
    <button
      ref={elementRef}
      type="button"
      aria-label={t("comment")}
      title={t("comment")}
      className="pointer-events-auto absolute flex size-5 -translate-y-full items-center justify-center rounded-full bg-overlay text-default shadow-control hover:bg-[#1d4ed8] hover:text-[white]"
      style={{ display: "none" }}
      onClick={onPress}
    >
      <IconChatBubblePlus aria-hidden size={12} />
    </button>
  )
}

interface CommentBubbleProps extends RangeProps {
  readonly containerRef: RefObject<HTMLElement | null>
  readonly children: ReactNode
}

/** Follows its range. Where that is scrolled away, it stays where it was. */
function CommentBubble({
  range,
  layout: { registry, onShow },
  containerRef,
  children
}: CommentBubbleProps) {
  const elementRef = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const leave = registry.registerLayoutMeasure((getRangeRect) => {
      const element = elementRef.current
      const rect = getRangeRect(range)
      const frame = containerRef.current?.getBoundingClientRect()
      return element && rect && frame ? { element, style: placeBubble(rect, frame) } : null
    })
    onShow()
    return leave
  }, [containerRef, onShow, range, registry])
  useLayoutEffect(() => {
    const bubble = elementRef.current
    const before = document.activeElement
    return () => {
      // Who has commented by keys goes on in the cells.
      if (bubble?.contains(document.activeElement) && before instanceof HTMLElement) before.focus()
    }
  }, [])
  return createPortal(
    // Out of sight until it has its place. Hidden it could not take the focus, and the words would go into the cell.
    <div ref={elementRef} className="fixed z-menu" style={{ left: "-100vw" }}>
      {children}
    </div>,
    document.body
  )
}

/** With less above it, a range has its box below. In pixels, as the rest. */
const ROOM_ABOVE = 200
const WINDOW_MARGIN = 12

function placeBubble(rect: Rect, frame: Rect) {
  const style = getSpreadsheetCommentBubbleStyle(rect, frame)
  const left = Math.min(style.left, innerWidth - style.width - WINDOW_MARGIN)
  if (style.top >= ROOM_ABOVE) return { ...style, left }
  return { ...style, left, top: frame.top + rect.top + rect.height, transform: "none" }
}
