import { type CSSProperties, type PointerEvent, useEffect, useState } from "react"
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import { boundsStyle } from "../selection/handles/placing.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import { useDeckChange } from "../tools/useDeckChange.ts"
import {
  draggedSizes,
  lineEdges,
  lineStyle,
  openStretches,
  type TableGrid,
  type TableLine,
  tracksOf
} from "./tableGrid.ts"

interface PresentationTableOverlayProps {
  readonly slide: SlideState
  readonly element: ElementState
  /** Of the drawn slide. */
  readonly slideUnitsPerPixel: number
}

/** On both sides of a line, in pixels. */
const LINE_GRAB_RADIUS = 4
/** In slide units: a hand is never quite still. */
const LINE_DRAG_THRESHOLD = 1

interface Drag {
  readonly line: TableLine
  readonly from: readonly number[]
  readonly sizes: readonly number[]
  readonly start: number
}

/** Sizes the rows and columns of a table by the lines between them. Its outer edges are those of its frame. */
export function PresentationTableOverlay({
  slide,
  element,
  slideUnitsPerPixel
}: PresentationTableOverlayProps) {
  const { texts, interaction } = useOpenDeck().session
  const change = useDeckChange()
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
      interaction.selectElements([elementId])
      return
    }
    if ((await texts.settle()) !== "settled") return
    const { slideId, slideNumber } = slide
    await change({
      kind: "table.resize",
      target: { slideId, slideNumber, elementId },
      ...(line.axis === "column" ? { columns: [...sizes] } : { rows: [...sizes] })
    })
  }
  return (
    <div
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
      {drag && (
        <div className="absolute bg-[#3b82f6]" style={lineStyle(table, drag.line, drag.sizes)} />
      )}
    </div>
  )
}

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
