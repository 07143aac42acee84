/*
 * Works out how wide the shown columns are, and moves the edge between them. Until an edge is
 * moved, the columns follow the sizing in their `meta`; after that, the widths measured in the
 * header plus the changes take its place as shares. What one column gains is taken from the
 * others, within the least widths. The header has to be mounted when an edge is moved.
 */
import { useState, type RefObject } from "react"
import {
  flexible,
  getFixedColumnLayout,
  type ColumnLayout,
  type ColumnSizing
} from "./columnLayout.ts"
import type { SivoTable } from "./dataTableFeatures.ts"
import { distributeDeltaEvenly, type ResizableColumn } from "./distributeDeltaEvenly.ts"
import type { ResizeColumn } from "./SivoDataTableHeader.tsx"

/**
 * For columns whose sizing names no least width.
 */
const LEAST_WIDTH_PX = 48

/** The layout of the shown columns, and what changes it. The table stays as wide as it is. */
export function useColumnWidths<Item extends object>(
  table: SivoTable<Item>,
  header: RefObject<HTMLElement | null>
): readonly [ColumnLayout, ResizeColumn] {
  /** In pixels, since somebody has moved an edge. They count as shares: the window may change. */
  const [chosenWidths, setChosenWidths] = useState<ReadonlyMap<string, number>>(new Map())
  const columns = table.getVisibleLeafColumns().map((column) => ({
    id: column.id,
    sizing: withChosenWidth(column.columnDef.meta?.sizing, chosenWidths.get(column.id))
  }))

  const resizeColumn: ResizeColumn = (columnId, delta) => {
    // The cells of the last header row are matched to the columns by position, so that row must
    // have one cell for each shown column, in the same order.
    const cells = Array.from(header.current!.lastElementChild!.children)
    const sizes = new Map(
      columns.map(({ id }, index) => [id, cells[index]!.getBoundingClientRect().width])
    )
    const resizable = columns.map(({ id, sizing }): ResizableColumn => ({
      id,
      size: sizes.get(id) ?? 0,
      minSize: sizing?.kind === "flexible" ? sizing.minWidth : LEAST_WIDTH_PX,
      maxSize: Infinity,
      canResize: sizing?.kind !== "pixel"
    }))
    const own = resizable.filter(({ id }) => id === columnId)
    const others = resizable.filter(({ id }) => id !== columnId)
    // First what the column itself can take: at 120 wide with a least width of 100, a `delta` of
    // -50 becomes -20, and the others share 20.
    const possible = sum(distributeDeltaEvenly(own, sizes, delta))
    const changes = distributeDeltaEvenly(others, sizes, -possible)
    // The column gets just what the others gave. If 50 are asked but they can only spare 30, it
    // grows by 30.
    changes.set(columnId, -sum(changes))
    // Unchanged columns are stored too, since shares only mean something beside each other.
    const next = resizable
      .filter(({ canResize }) => canResize)
      .map(({ id, size }) => [id, size + (changes.get(id) ?? 0)] as const)
    // Replaces the whole map, so a column hidden at this time returns with its own sizing.
    setChosenWidths(new Map(next))
  }
  return [getFixedColumnLayout(columns.map(({ sizing }) => sizing)), resizeColumn]
}

function withChosenWidth(
  sizing: ColumnSizing | undefined,
  width: number | undefined
): ColumnSizing | undefined {
  // Columns of a fixed width stay as they are, whatever was chosen.
  if (width === undefined || sizing?.kind === "pixel") return sizing
  return flexible(width, { minWidth: sizing?.minWidth ?? LEAST_WIDTH_PX })
}

const sum = (changes: ReadonlyMap<string, number>): number =>
  [...changes.values()].reduce((total, change) => total + change, 0)
