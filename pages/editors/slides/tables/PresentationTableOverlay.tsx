import { type CSSProperties, type PointerEvent, useEffect, useRef, useState } from "react"
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import { cn, IconTable } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { boundsStyle } from "../selection/handles/placing.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import { focusSlide } from "../text/textTools.ts"
import { useDeckChange } from "../tools/useDeckChange.ts"
import {
  draggedSizes,
  lineEdges,
  lineStyle,
  openStretches,
  type TableGrid,
  type TableLine,
  type TablePart,
  trackStyle,
  tracksOf
} from "./tableGrid.ts"
import { useIsPointerNear } from "./useIsPointerNear.ts"

interface PresentationTableOverlayProps {
  readonly slide: SlideState
  readonly element: ElementState
  /** Of the drawn slide. */
  readonly slideUnitsPerPixel: number
  /** The table or a text in it is worked on. */
  readonly isFramed: boolean
  /** What of it is selected. */
  readonly part: TablePart | null
}

/** On both sides of a line, in pixels. */
const LINE_GRAB_RADIUS = 4
/** In slide units: a hand is never quite still. */
const LINE_DRAG_THRESHOLD = 1
/** In pixels, from the table's edge. */
const TRACK_BUTTON_PLACE = 22
const TRACK_BUTTON_SIZE = 9
const SELECT_BUTTON_PLACE = 29
/** In pixels. Around the slide there is always so much room. */
const ROOM_AROUND_SLIDE = 12
/** In pixels. So near the pointer brings the button for the whole table. */
const SELECT_BUTTON_REACH = 32

interface Drag {
  readonly line: TableLine
  readonly from: readonly number[]
  readonly sizes: readonly number[]
  readonly start: number
}

/**
 * Sizes the rows and columns of a table by the lines between them, and selects a line, a row or a column. Its outer
 * edges are those of its frame.
 */
export function PresentationTableOverlay({
  slide,
  element,
  slideUnitsPerPixel,
  isFramed,
  part
}: PresentationTableOverlayProps) {
  const t = useTranslations("SlideSelection")
  const { texts, interaction } = useOpenDeck().session
  const change = useDeckChange()
  const place = useRef<HTMLDivElement>(null)
  const isPointerNear = useIsPointerNear(place, SELECT_BUTTON_REACH)
  const [drag, setDrag] = useState<Drag | null>(null)
  const isDragging = drag !== null
  useEffect(() => {
    if (!isDragging) return undefined
    const leave = (event: KeyboardEvent): void => {
      if (event.key !== "Escape") return
      event.preventDefault()
      event.stopPropagation()
      setDrag(null)
    }
    addEventListener("keydown", leave, { capture: true })
    return () => removeEventListener("keydown", leave, { capture: true })
  }, [isDragging])
  const { table, bounds, elementId } = element
  if (!table || !bounds) return null

  const selectPart = (chosen: TablePart | null): void => {
    void texts.settle()
    if (chosen) interaction.selectTablePart(element, chosen)
    else interaction.selectElements([elementId])
    focusSlide()
  }

  /** Beyond the stage nobody could press it. */
  const selectButtonAt = (edge: number): number =>
    -Math.min(SELECT_BUTTON_PLACE, edge / slideUnitsPerPixel + ROOM_AROUND_SLIDE)

  const coordinateOf = ({ axis }: TableLine, event: PointerEvent): number =>
    (axis === "column" ? event.clientX : event.clientY) * slideUnitsPerPixel
  const press = (event: PointerEvent, line: TableLine): void => {
    if (event.button !== 0) return
    event.stopPropagation()
    event.currentTarget.setPointerCapture(event.pointerId)
    const from = tracksOf(table, line.axis)
    setDrag({ line, from, sizes: from, start: coordinateOf(line, event) })
  }
  const move = (event: PointerEvent): void => {
    if (!drag) return
    event.stopPropagation()
    setDrag({ ...drag, sizes: draggedSizes(drag, coordinateOf(drag.line, event) - drag.start) })
  }
  const release = async (event: PointerEvent): Promise<void> => {
    if (!drag) return
    event.stopPropagation()
    setDrag(null)
    const { line, from, sizes } = drag
    const hasMoved = sizes.some(
      (size, track) => Math.abs(size - from[track]!) >= LINE_DRAG_THRESHOLD
    )
    if (!hasMoved) {
      selectPart({ kind: "line", ...line })
      return
    }
    const { slideId, slideNumber } = slide
    const target = { slideId, slideNumber, elementId }
    const tracks = line.axis === "column" ? { columns: [...sizes] } : { rows: [...sizes] }
    await change({ kind: "table.resize", target, ...tracks }, { endsText: true })
  }
  return (
    <div
      ref={place}
      className="pointer-events-none absolute"
      style={boundsStyle(bounds, slide)}
      // A press on a line opens no text.
      onClick={(event) => event.stopPropagation()}
    >
      {innerLines(table).map((line) =>
        openStretches(table, table.cells, line).map((stretch) => (
          <div
            key={`${line.axis} ${line.index} ${stretch.from}`}
            data-table-line={`${line.axis} ${line.index}`}
            className={
              line.axis === "column"
                ? "pointer-events-auto absolute cursor-col-resize touch-none"
                : "pointer-events-auto absolute cursor-row-resize touch-none"
            }
            style={stretchStyle(table, line, stretch)}
            onPointerDown={(event) => press(event, line)}
            onPointerMove={move}
            onPointerUp={(event) => void release(event)}
            onPointerCancel={() => setDrag(null)}
          />
        ))
      )}
      {part?.kind === "track" && (
        <div
          className="absolute bg-[#3b82f6]/15 outline-[1.5px] outline-[#3b82f6]"
          style={trackStyle(table, part)}
        />
      )}
      {drag ? (
        <div className="absolute bg-[#3b82f6]" style={lineStyle(table, drag.line, drag.sizes)} />
      ) : (
        part?.kind === "line" && (
          <div className="absolute bg-[#3b82f6]" style={lineStyle(table, part)} />
        )
      )}
      {isFramed &&
        !drag &&
        (["column", "row"] as const).flatMap((axis) =>
          Array.from(tracksOf(table, axis).keys(), (index) => (
            <TrackButton
              key={`${axis} ${index}`}
              label={t(`select_${axis}`, { number: index + 1 })}
              axis={axis}
              isChosen={part?.kind === "track" && part.axis === axis && part.index === index}
              style={trackStyle(table, { axis, index })}
              onPress={() => selectPart({ kind: "track", axis, index })}
            />
          ))
        )}
      {isPointerNear && !drag && (
        <SelectButton
          label={t("select_table")}
          style={{ left: selectButtonAt(bounds.x), top: selectButtonAt(bounds.y) }}
          onPress={() => selectPart(null)}
        />
      )}
    </div>
  )
}

/** The right button chooses, too: its menu is for what was pressed. */
const pressedForPart = (onPress: () => void) => ({
  "data-table-part": "",
  onPointerDown(event: PointerEvent) {
    if (event.button === 1) return
    event.stopPropagation()
    onPress()
  }
})

interface TrackButtonProps {
  readonly label: string
  readonly axis: TablePart["axis"]
  readonly isChosen: boolean
  readonly style: CSSProperties
  readonly onPress: () => void
}

/** Above its column or beside its row, behind the rim that one moves the table by. By keys, the menu does the same. */
const TrackButton = ({ label, axis, isChosen, style, onPress }: TrackButtonProps) => (
  <div
    className={cn(
      "group pointer-events-auto absolute cursor-pointer",
      axis === "column" ? "px-px" : "py-px"
    )}
    style={
      axis === "column"
        ? { ...style, top: -TRACK_BUTTON_PLACE, height: TRACK_BUTTON_SIZE }
        : { ...style, left: -TRACK_BUTTON_PLACE, width: TRACK_BUTTON_SIZE }
    }
    title={label}
    {...pressedForPart(onPress)}
  >
    <div
      className={cn(
        "size-full rounded-sm",
        isChosen ? "bg-[#3b82f6]" : "bg-[#3b82f6]/30 group-hover:bg-[#3b82f6]/60"
      )}
    />
  </div>
)

interface SelectButtonProps {
  readonly label: string
  readonly style: CSSProperties
  readonly onPress: () => void
}

/** Where those of the columns and the rows meet: a press on the table itself leads into a cell. */
const SelectButton = ({ label, style, onPress }: SelectButtonProps) => (
  <div
    className="pointer-events-auto absolute flex size-4 cursor-pointer items-center justify-center rounded-sm bg-[#3b82f6] text-[white]"
    style={style}
    title={label}
    {...pressedForPart(onPress)}
  >
    <IconTable size={12} />
  </div>
)

/** Rows first: where two lines cross, that of the columns lies on top. */
const innerLines = (grid: TableGrid): readonly TableLine[] =>
  (["row", "column"] as const).flatMap((axis) =>
    tracksOf(grid, axis)
      .slice(1)
      .map((_, place) => ({ axis, index: place + 1 }))
  )

function stretchStyle(
  grid: TableGrid,
  line: TableLine,
  { from, to }: { readonly from: number; readonly to: number }
): CSSProperties {
  const across = line.axis === "column" ? "row" : "column"
  const own = lineEdges(grid, line.axis)
  const edges = lineEdges(grid, across)
  const at = `calc(${share(own[line.index]!, own)} - ${LINE_GRAB_RADIUS}px)`
  const start = share(edges[from]!, edges)
  const length = share(edges[to]! - edges[from]!, edges)
  const width = 2 * LINE_GRAB_RADIUS
  return line.axis === "column"
    ? { left: at, width, top: start, height: length }
    : { top: at, height: width, left: start, width: length }
}

const share = (value: number, edges: readonly number[]): string =>
  `${(value / (edges.at(-1) || 1)) * 100}%`
