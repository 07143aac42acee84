import type { FillChoice } from "#shared/records/presentations/choices.ts"
import type { IntentOf } from "#shared/records/presentations/PresentationIntent.ts"
import type {
  ElementState,
  SlideState,
  TableCellState
} from "#shared/records/presentations/PresentationState.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import { formatElements } from "./formatElements.ts"
import { useDeckChange } from "./useDeckChange.ts"

type Axis = IntentOf<"table.insert">["axis"]
export type TableLines = IntentOf<"table.borders">["lines"]

export interface TableActions {
  /** In front of a cell, or behind it. */
  readonly insert: (axis: Axis, side: "before" | "after") => Promise<void>
  readonly remove: (axis: Axis) => Promise<void>
  /** The last track can't be deleted: then the table goes. */
  readonly canRemove: (axis: Axis) => boolean
  readonly fill: (fill: FillChoice) => Promise<void>
  /** Null takes them away. */
  readonly drawLines: (
    lines: TableLines,
    border: IntentOf<"table.borders">["border"]
  ) => Promise<void>
}

/** What can be done around one cell of a table. Without a cell it is done at the end, or to all cells. */
export function useTableActions(
  { slideId, slideNumber }: Pick<SlideState, "slideId" | "slideNumber">,
  element: ElementState,
  cell: TableCellState | undefined
): TableActions | null {
  const change = useDeckChange()
  const { texts, interaction } = useOpenDeck().session
  const { table, elementId } = element
  if (!table) return null
  const target = { slideId, slideNumber, elementId }
  const countOf = (axis: Axis): number => table[axis === "row" ? "rows" : "columns"].length
  const rangeOf = (axis: Axis) =>
    cell?.tableRegion[axis] ?? { from: countOf(axis) - 1, to: countOf(axis) }
  const settled = async (intent: Parameters<typeof change>[0]): Promise<void> => {
    // The text of a cell is closed then, and one goes on with its table.
    interaction.selectElements([elementId])
    if ((await texts.settle()) === "settled") await change(intent)
  }
  return {
    insert: (axis, side) => {
      const { from, to } = rangeOf(axis)
      return settled({ kind: "table.insert", target, axis, index: side === "before" ? from : to })
    },
    remove: (axis) => settled({ kind: "table.delete", target, axis, index: rangeOf(axis).from }),
    canRemove: (axis) => countOf(axis) > 1,
    fill: (fill) =>
      settled(formatElements({ slideId, slideNumber }, cell ? [cell] : table.cells, { fill })),
    drawLines: (lines, border) =>
      settled({
        kind: "table.borders",
        target,
        region: cell?.tableRegion ?? {
          column: { from: 0, to: countOf("column") },
          row: { from: 0, to: countOf("row") }
        },
        lines,
        border
      })
  }
}
