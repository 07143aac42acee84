import type {
  ElementState,
  SlideState,
  TableState
} from "#shared/records/presentations/PresentationState.ts"
import { toPlainText } from "../text/layer/clipboardText.ts"

/** What other programs get of elements: their texts, with those in their groups. */
export function plainTextOf(
  slide: Pick<SlideState, "elements">,
  chosen: readonly ElementState[] = slide.elements
): string {
  const ids = new Set(chosen.map(({ elementId }) => elementId))
  // Groups come before what is in them.
  for (const { elementId, groupId } of slide.elements)
    if (ids.has(groupId ?? "")) ids.add(elementId)
  return slide.elements
    .filter(({ elementId }) => ids.has(elementId))
    .map((element) => (element.table ? tableText(element.table) : textOf(element)))
    .filter((text) => text !== "")
    .join("\n")
}

const textOf = ({ textParagraphs }: ElementState): string =>
  toPlainText(textParagraphs.map(({ text }) => text).join("\n"))

/** Tabs between cells put each into its own in a workbook. */
const tableText = ({ rows, cells }: TableState): string =>
  rows
    .map((_, row) =>
      cells
        .filter(({ tableRegion }) => tableRegion.row.from === row)
        .map((cell) => textOf(cell).replaceAll("\n", " "))
        .join("\t")
    )
    .join("\n")
