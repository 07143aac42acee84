import type { CSSProperties } from "react"
import type { TableRegion } from "#shared/records/presentations/choices.ts"
import type { TableCellState, TableState } from "#shared/records/presentations/PresentationState.ts"
import { MIN_SHAPE_SIZE } from "../gestures/resolveGestureDraft.ts"

export type TableGrid = Pick<TableState, "columns" | "rows">
export type TableAxis = "column" | "row"

/** Between two tracks: line 1 lies behind the first one. */
export interface TableLine {
  readonly axis: TableAxis
  readonly index: number
}

/** A whole row or column, or the line in front of it. */
export interface TablePart extends TableLine {
  readonly kind: "line" | "track"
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

/** What a part covers, or the whole table. That of a line has no track. */
export function tableRegion(grid: TableGrid, part?: TablePart | null): TableRegion {
  const whole = {
    column: { from: 0, to: grid.columns.length },
    row: { from: 0, to: grid.rows.length }
  }
  if (!part) return whole
  const { kind, axis, index } = part
  return { ...whole, [axis]: { from: index, to: kind === "track" ? index + 1 : index } }
}

/** What is worked on: a cell, or what is selected of its table. Undefined for the whole of it. */
export const chosenRegion = (
  table: TableGrid | undefined,
  cell: Pick<TableCellState, "tableRegion"> | undefined,
  part: TablePart | null
): TableRegion | undefined =>
  cell?.tableRegion ?? (table && part ? tableRegion(table, part) : undefined)

/** The cells that a region meets. */
export const cellsIn = <Cell extends Pick<TableCellState, "tableRegion">>(
  cells: readonly Cell[],
  region: TableRegion
): readonly Cell[] =>
  cells.filter(({ tableRegion }) =>
    (["column", "row"] as const).every(
      (axis) =>
        Math.max(tableRegion[axis].from, region[axis].from) <
        Math.min(tableRegion[axis].to, region[axis].to)
    )
  )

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

/** Of a row or column in the table's box. */
export function trackStyle(grid: TableGrid, { axis, index }: TableLine): CSSProperties {
  const edges = lineEdges(grid, axis)
  const extent = edges.at(-1) || 1
  const from = edges[index] ?? extent
  const start = `${(from / extent) * 100}%`
  const size = `${(((edges[index + 1] ?? from) - from) / extent) * 100}%`
  return axis === "column"
    ? { left: start, width: size, top: 0, height: "100%" }
    : { top: start, height: size, left: 0, width: "100%" }
}
