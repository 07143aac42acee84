import type { CSSProperties } from "react"
import type { TableCellState, TableState } from "#shared/records/presentations/PresentationState.ts"
import { MIN_SHAPE_SIZE } from "../gestures/resolveGestureDraft.ts"

export type TableGrid = Pick<TableState, "columns" | "rows">
export type TableAxis = "column" | "row"

/** Between two tracks: line 1 lies behind the first one. */
export interface TableLine {
  readonly axis: TableAxis
  readonly index: number
}

export const tracksOf = (grid: TableGrid, axis: TableAxis): readonly number[] =>
  axis === "column" ? grid.columns : grid.rows

/** Where all lines of an axis lie, from the table's edge. */
export function lineEdges(
  grid: TableGrid,
  axis: TableAxis,
  sizes: readonly number[] = tracksOf(grid, axis)
): readonly number[] {
  let edge = 0
  return [0, ...sizes.map((size) => (edge += size))]
}

/** The stretches of a line that can be seen and grabbed, by the tracks that it crosses: none runs through a merged cell. */
export function openStretches(
  grid: TableGrid,
  cells: readonly Pick<TableCellState, "tableRegion">[],
  { axis, index }: TableLine
): readonly { readonly from: number; readonly to: number }[] {
  const across = axis === "column" ? "row" : "column"
  const stretches: { from: number; to: number }[] = []
  for (const track of tracksOf(grid, across).keys()) {
    const isHidden = cells.some(({ tableRegion }) => {
      const [own, other] = [tableRegion[axis], tableRegion[across]]
      return own.from < index && own.to > index && other.from <= track && other.to > track
    })
    const last = stretches.at(-1)
    if (isHidden) continue
    if (last?.to === track) last.to = track + 1
    else stretches.push({ from: track, to: track + 1 })
  }
  return stretches
}

export interface LineDrag {
  readonly line: TableLine
  /** The tracks of that axis when the drag began. */
  readonly from: readonly number[]
}

/** The tracks after a line has been moved. Columns share their width, and a row grows with the table. */
export function draggedSizes(
  { line: { axis, index }, from }: LineDrag,
  delta: number
): readonly number[] {
  const before = from[index - 1] ?? 0
  const next = from[index]
  const least = Math.min(before, MIN_SHAPE_SIZE)
  if (axis === "row" || next === undefined) {
    return from.with(index - 1, Math.max(before + delta, least))
  }
  const most = before + next - Math.min(next, MIN_SHAPE_SIZE)
  const size = Math.min(Math.max(before + delta, least), most)
  return from.with(index - 1, size).with(index, before + next - size)
}

/** Of the line that follows the pointer, in the table's box. */
export function lineStyle(
  grid: TableGrid,
  { axis, index }: TableLine,
  sizes?: readonly number[]
): CSSProperties {
  const extent = lineEdges(grid, axis).at(-1) || 1
  const place = `${((lineEdges(grid, axis, sizes)[index] ?? 0) / extent) * 100}%`
  return axis === "column"
    ? { left: place, top: 0, width: 2, height: "100%", transform: "translateX(-50%)" }
    : { top: place, left: 0, height: 2, width: "100%", transform: "translateY(-50%)" }
}
