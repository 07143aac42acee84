export const ITEM_GAP_PX = 12

export interface LegendFit {
  /** Of each entry, in order. */
  readonly itemWidths: readonly number[]
  readonly maxRows: number
  /** Of the entry that stands for those left out. */
  readonly moreWidth: number
  /** The room that there is. */
  readonly width: number
  readonly gap?: number
}

/** How many entries a legend shows before the one that stands for the rest. */
export function getVisibleLegendCount(fit: LegendFit): number {
  const { itemWidths, maxRows, moreWidth } = fit
  for (let count = itemWidths.length; count >= 0; count--) {
    const shown = itemWidths.slice(0, count)
    if (count < itemWidths.length) shown.push(moreWidth)
    if (countRows(shown, fit) <= maxRows) return count
  }
  return 0
}

function countRows(widths: readonly number[], { width, gap = ITEM_GAP_PX }: LegendFit): number {
  let rows = 0
  let used = 0
  for (const item of widths) {
    // What is as wide as the room may be off by a rounding.
    if (rows > 0 && used + gap + item <= width + 0.1) {
      used += gap + item
    } else {
      rows++
      used = item
    }
  }
  return rows
}
