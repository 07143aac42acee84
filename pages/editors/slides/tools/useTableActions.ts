import type { FillChoice, TableRegion } from "#shared/records/presentations/choices.ts"
import type { IntentOf } from "#shared/records/presentations/PresentationIntent.ts"
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import { cellsIn, tableRegion } from "../tables/tableGrid.ts"
import { formatElements } from "./formatElements.ts"
import { useDeckChange } from "./useDeckChange.ts"

type Axis = IntentOf<"table.insert">["axis"]
export type TableLines = IntentOf<"table.borders">["lines"]

export interface TableActions {
  /** In front of the region, or behind it. */
  readonly insert: (axis: Axis, side: "before" | "after") => Promise<void>
  readonly remove: (axis: Axis) => Promise<void>
  /** The last track can't be deleted: then the table goes. A line has none. */
  readonly canRemove: (axis: Axis) => boolean
  readonly fill: (fill: FillChoice) => Promise<void>
  /** Null takes them away. */
  readonly drawLines: (
    lines: TableLines,
    border: IntentOf<"table.borders">["border"]
  ) => Promise<void>
}

/** What can be done with a region of a table. Without one it is done at the end, or to all cells. */
export function useTableActions(
  { slideId, slideNumber }: Pick<SlideState, "slideId" | "slideNumber">,
  element: ElementState,
  region: TableRegion | undefined
): TableActions | null {
  const change = useDeckChange()
  const { interaction } = useOpenDeck().session
  const { table, elementId } = element
  if (!table) return null
  const target = { slideId, slideNumber, elementId }
  const countOf = (axis: Axis): number => table[axis === "row" ? "rows" : "columns"].length
  const rangeOf = (axis: Axis) => region?.[axis] ?? { from: countOf(axis) - 1, to: countOf(axis) }
  const settled = async (intent: Parameters<typeof change>[0]): Promise<void> => {
    const changesTracks = intent.kind === "table.insert" || intent.kind === "table.delete"
    // The text of a cell is closed then, and one goes on with its table.
    if (changesTracks || !interaction.getSnapshot().tablePart) {
      interaction.selectElements([elementId])
    }
    await change(intent, { endsText: true })
  }
  return {
    insert: (axis, side) => {
      const { from, to } = rangeOf(axis)
      return settled({ kind: "table.insert", target, axis, index: side === "before" ? from : to })
    },
    remove: (axis) => settled({ kind: "table.delete", target, axis, index: rangeOf(axis).from }),
    canRemove: (axis) => countOf(axis) > 1 && rangeOf(axis).from < rangeOf(axis).to,
    fill: (fill) =>
      settled(
        formatElements(
          { slideId, slideNumber },
          region ? cellsIn(table.cells, region) : table.cells,
          { fill }
        )
      ),
    drawLines: (lines, border) =>
      settled({
        kind: "table.borders",
        target,
        region: region ?? tableRegion(table),
        lines,
        border
      })
  }
}
