/*
 * Builds one intent that gives many elements of a slide the same format. Cells are grouped by
 * table, and each table becomes one change that lists its cells; each other element gets a text
 * change of its own, and these come first.
 */
import type {
  FillChoice,
  TextAlignChoice,
  TextFormatPatch
} from "#shared/records/presentations/choices.ts"
import type { IntentOf } from "#shared/records/presentations/PresentationIntent.ts"
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import { targetOf } from "../session/targetOf.ts"

export interface ParagraphChange {
  readonly align?: TextAlignChoice
  readonly bulleted?: boolean
}

export interface ElementFormat extends ParagraphChange {
  readonly patch?: TextFormatPatch
  /** Cells alone: shapes have more than a colour. */
  readonly fill?: FillChoice
}

type Formatted = IntentOf<"elements.format">["changes"][number]

/** Gives all of them a look in one step. Cells are changed by way of their table. */
export function formatElements(
  slide: Pick<SlideState, "slideId" | "slideNumber">,
  elements: readonly ElementState[],
  format: ElementFormat
): IntentOf<"elements.format"> {
  // The groupId of a cell serves as the id of its table. Cells with null form a group as well,
  // which yields no change, as there is no table to address.
  const cellsOf = Map.groupBy(
    elements.filter(({ kind }) => kind === "tableCell"),
    ({ groupId }) => groupId
  )
  const tables = Array.from(cellsOf, ([tableId, cells]): Formatted[] =>
    tableId === null
      ? []
      : [
          {
            kind: "table.formatCells",
            target: targetOf(slide, { elementId: tableId }),
            cellIds: cells.map(({ elementId }) => elementId),
            ...format
          }
        ]
  )
  // Only the changes for cells spread the whole format, fill included.
  const { fill: _, ...text } = format
  const formatText = (element: ElementState): Formatted => ({
    kind: "text.formatElement",
    target: targetOf(slide, element),
    ...text
  })
  const others = elements.filter(({ kind }) => kind !== "tableCell").map(formatText)
  return { kind: "elements.format", changes: [...others, ...tables.flat()] }
}
