/*
 * Decides from measured widths which toolbar items are visible and which of those show their
 * label. The functions are pure and touch no DOM: chooseToolbarLayout tries one arrangement after
 * another and lets the two sums tell whether it fits.
 */
import type { CanvaToolbarItem } from "./CanvaToolbarItem.ts"

/** All widths are in pixels. */
export interface ItemMeasurement {
  readonly iconOnlyWidth: number
  /**
   * Where it is absent, the item counts with its icon's width even if its label is shown.
   */
  readonly withLabelWidth?: number | undefined
}

export interface ToolbarMeasurements {
  /** By the items' ids. */
  readonly items: ReadonlyMap<string, ItemMeasurement>
  readonly toolbarPadding: number
  /** Of the button that opens the menu. */
  readonly overflowMenuWidth: number
  readonly itemSpacing: number
}

type Item = Pick<CanvaToolbarItem, "id" | "showLabel">

export function calculateTotalWidth(
  itemIds: readonly string[],
  useCompactMode: boolean,
  items: readonly Item[],
  measurements: ToolbarMeasurements,
  keptLabelIds: readonly string[] = []
): number {
  const widths = items.flatMap(({ id, showLabel }) => {
    // Ids that are not asked for or not measured drop out entirely, so they add no gap either.
    const measured = itemIds.includes(id) ? measurements.items.get(id) : undefined
    if (!measured) return []
    const hasLabel = showLabel && (!useCompactMode || keptLabelIds.includes(id))
    return [(hasLabel ? measured.withLabelWidth : undefined) ?? measured.iconOnlyWidth]
  })
  // The lower bound matters for an empty list, which would otherwise subtract one gap.
  const spacing = measurements.itemSpacing * Math.max(0, widths.length - 1)
  return widths.reduce((sum, width) => sum + width, measurements.toolbarPadding + spacing)
}

/** With the button of the menu, if some items have to stand there. */
export function calculateWithOverflow(
  visibleIds: readonly string[],
  useCompactMode: boolean,
  items: readonly Item[],
  measurements: ToolbarMeasurements
): number {
  const width = calculateTotalWidth(visibleIds, useCompactMode, items, measurements)
  // Compares counts only, so visibleIds has to be a part of items without duplicates.
  if (visibleIds.length >= items.length) return width
  return width + measurements.itemSpacing + measurements.overflowMenuWidth
}

export interface ToolbarLayout {
  readonly visibleIds: readonly string[]
  /** Items that show their label. */
  readonly labelledIds: readonly string[]
}

/** Labels go before items do, and the last ones first. */
export function chooseToolbarLayout(
  width: number,
  items: readonly Item[],
  measurements: ToolbarMeasurements
): ToolbarLayout {
  const all = items.map(({ id }) => id)
  const withLabel = items.filter(({ showLabel }) => showLabel).map(({ id }) => id)
  // Goes down to zero labels before any item is given up. With three labels it tries all three,
  // then the first two, then the first, then none.
  for (let kept = withLabel.length; kept >= 0; kept--) {
    const labelledIds = withLabel.slice(0, kept)
    if (calculateTotalWidth(all, true, items, measurements, labelledIds) <= width) {
      return { visibleIds: all, labelledIds }
    }
  }
  // Not even the bare icons fit, so at least one item has to go and the menu's button needs room
  // from the start. The loop stops at an empty list even if the button alone is too wide.
  const visibleIds = all.slice(0, -1)
  while (
    visibleIds.length > 0 &&
    calculateWithOverflow(visibleIds, true, items, measurements) > width
  ) {
    visibleIds.pop()
  }
  return { visibleIds, labelledIds: [] }
}
