/** All measures are in pixels. */
export interface PackedWidths {
  readonly widths: readonly number[]
  /** Between two items on one line. */
  readonly gap: number
  readonly containerWidth: number
}

/** How many lines the widths take when each item joins the current line as long as it fits. */
export function countLines({ widths, gap, containerWidth }: PackedWidths): number {
  if (widths.length === 0) return 0
  let lines = 1
  let lineWidth = 0
  for (const width of widths) {
    if (lineWidth === 0) {
      lineWidth = width
    } else if (lineWidth + gap + width <= containerWidth) {
      lineWidth += gap + width
    } else {
      lines += 1
      lineWidth = width
    }
  }
  return lines
}

function fitsWithinLines({ lines, ...packed }: PackedWidths & { readonly lines: number }): boolean {
  return countLines(packed) <= lines
}

export interface TruncatedList {
  readonly itemWidths: readonly number[]
  /** Of the item that stands for the hidden ones. */
  readonly overflowWidth: number
  readonly gap: number
  readonly containerWidth: number
  readonly lines: number
}

/** How many items stay visible, with the overflow item behind them unless that is all of them. */
export function computeVisibleCount({ itemWidths, overflowWidth, ...room }: TruncatedList): number {
  const isUnmeasured = room.containerWidth <= 0
  if (isUnmeasured || fitsWithinLines({ widths: itemWidths, ...room })) return itemWidths.length
  for (let count = itemWidths.length - 1; count > 0; count -= 1) {
    const widths = [...itemWidths.slice(0, count), overflowWidth]
    if (fitsWithinLines({ widths, ...room })) return count
  }
  return 0
}
