/*
 * Tallies the solid sRGB colours of a deck and returns up to ten, most frequent first. Each fill,
 * outline, text run, table cell and plain background adds one to a shared map, whatever its size
 * or length.
 */
import type { FillChoice } from "#shared/records/presentations/choices.ts"
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"

const MOST_COLORS = 10

/** The colours of texts, shapes and backgrounds, those first that are there most often. */
export function usedColors(slides: readonly SlideState[]): readonly string[] {
  const counts = new Map<string, number>()
  const count = (hex: string): void => void counts.set(hex, (counts.get(hex) ?? 0) + 1)
  const countFill = (fill: FillChoice | null | undefined): void => {
    // Upper case makes ff0000 and FF0000 one entry.
    if (fill?.kind === "solid" && fill.color.kind === "srgb") count(fill.color.hex.toUpperCase())
  }
  const countElement = ({ shapeStyle, textParagraphs, table }: ElementState): void => {
    countFill(shapeStyle?.fill)
    countFill(shapeStyle?.outline)
    for (const { computed } of textParagraphs.flatMap(({ runs }) => runs)) {
      if (computed.color) countFill({ kind: "solid", color: computed.color })
    }
    for (const cell of table?.cells ?? []) {
      countFill(cell.fill)
      // The cell's own fill is counted above; this adds its texts.
      countElement(cell)
    }
  }
  for (const { background, elements } of slides) {
    if (background.kind === "color") count(background.color.toUpperCase())
    for (const element of elements) countElement(element)
  }
  // The sort is stable and a map keeps insertion order, so equally frequent colours stay in the
  // order they were met.
  return [...counts]
    .toSorted(([, one], [, other]) => other - one)
    .slice(0, MOST_COLORS)
    .map(([hex]) => hex)
}
