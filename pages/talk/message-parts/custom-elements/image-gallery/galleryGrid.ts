/*
 * Works out the grid of a picture gallery from the sizes of its pictures. A size first becomes a
 * span of columns, rounded and clamped; the spans are then packed greedily into rows, and each
 * full row is widened to the edge. The unrounded span travels along with the item, because the
 * widening needs it to tell which picture suffers least.
 */
import { useState } from "react"
import type { GalleryImage } from "./galleryImages.ts"

const DEFAULT_IMAGE_WIDTH_PX = 400
const DEFAULT_IMAGE_HEIGHT_PX = 300

export interface GridItem {
  readonly referenceId: GalleryImage["referenceId"]
  /** Columns at the row's height in the picture's own shape. */
  readonly idealColSpan: number
  readonly colSpan: number
}

export interface PlacedGridItem extends GridItem {
  /** Counted from 1. */
  readonly rowStart: number
}

export function getImageColSpan({
  image: { referenceId, width, height },
  rowHeight,
  minColSpan,
  maxColSpan
}: {
  readonly image: Pick<GalleryImage, "referenceId" | "width" | "height">
  /** In columns. */
  readonly rowHeight: number
  readonly minColSpan: number
  readonly maxColSpan: number
}): GridItem {
  // A side of 0 says nothing about the shape.
  const ratio = (width || DEFAULT_IMAGE_WIDTH_PX) / (height || DEFAULT_IMAGE_HEIGHT_PX)
  // At a row height of 3, a picture of 400 × 300 gets 3 × 4 / 3 = 4 columns. One of 9000 × 300
  // would get 90, which the next line cuts to `maxColSpan`.
  const idealColSpan = rowHeight * ratio
  const colSpan = Math.min(Math.max(Math.round(idealColSpan), minColSpan), maxColSpan)
  return { referenceId, idealColSpan, colSpan }
}

/** Puts the pictures into rows in their order. All rows but the last reach from edge to edge. */
export function assignRows({
  numberOfColumns,
  gridItemColSpans
}: {
  readonly numberOfColumns: number
  readonly gridItemColSpans: readonly GridItem[]
}): readonly PlacedGridItem[] {
  const rows: GridItem[][] = [[]]
  let taken = 0
  for (const item of gridItemColSpans) {
    // Spans of 5, 5 and 4 in 12 columns: two fit with 10, the third would make 14 and opens row 2.
    // No later picture moves up to fill a gap.
    if (taken + item.colSpan > numberOfColumns) {
      rows.push([])
      taken = 0
    }
    rows.at(-1)!.push(item)
    taken += item.colSpan
  }
  return rows.flatMap((row, index) => {
    // The last row keeps its spans, so that a single leftover picture is not stretched across the
    // whole width.
    const filled = index < rows.length - 1 ? fillUpRow({ numberOfColumns, row }) : row
    return filled.map(({ referenceId, idealColSpan, colSpan }) => ({
      referenceId,
      idealColSpan,
      colSpan,
      rowStart: index + 1
    }))
  })
}

export function fillUpRow({
  numberOfColumns,
  row
}: {
  readonly numberOfColumns: number
  readonly row: readonly GridItem[]
}): readonly GridItem[] {
  // Copies, because the loop raises `colSpan` in place and the caller's items must stay as they
  // were.
  const filled = row.map((item): WidenedItem => ({ ...item }))
  for (let gap = numberOfColumns - sumColSpans(row); gap > 0; gap--) {
    const candidate = getExpandCandidate(filled)
    // An empty row has no one to widen. `assignRows` makes one first when its first item is wider
    // than the grid.
    if (!candidate) break
    candidate.colSpan++
  }
  return filled
}

type WidenedItem = { -readonly [Field in keyof GridItem]: GridItem[Field] }

/** The one of which one more column cuts off the least. */
function getExpandCandidate(row: readonly WidenedItem[]): WidenedItem | undefined {
  // With spans of 5, an ideal of 5.1 gives 6 / 5.1 ≈ 1.18 and an ideal of 5 gives 1.2, so the
  // former grows first. The sort is stable: of equals, the earlier one wins.
  const stretch = ({ colSpan, idealColSpan }: WidenedItem) => (colSpan + 1) / idealColSpan
  return row.toSorted((a, b) => stretch(a) - stretch(b))[0]
}

export function useCollapsableImageGallery({
  gridItems,
  numberOfColumns
}: {
  readonly gridItems: readonly GridItem[]
  readonly numberOfColumns: number
}) {
  const [isExpanded, setIsExpanded] = useState(false)
  // A sum above the number of columns means that a second row exists. Pass the spans from before
  // the widening.
  return {
    isExpandButtonVisible: sumColSpans(gridItems) > numberOfColumns,
    isExpanded,
    toggleExpand: () => setIsExpanded((wasExpanded) => !wasExpanded)
  }
}

const sumColSpans = (items: readonly GridItem[]): number =>
  items.reduce((sum, { colSpan }) => sum + colSpan, 0)
