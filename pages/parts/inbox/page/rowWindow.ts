import type { InboxGroupOf } from "../model/groups.ts"

/** In pixels, counted from the top of the list. */
export interface RowRange {
  readonly top: number
  readonly bottom: number
}

/** In pixels. All rows are equally high, and so are all headings. */
export interface RowHeights {
  /** With the gap to the next one. */
  readonly row: number
  readonly heading: number
}

export interface DrawnRow<Entry> {
  readonly entry: Entry
  /** From 0, in its group. */
  readonly place: number
  /** What stands between it and the one that is drawn above it, in pixels. */
  readonly before: number
}

export interface DrawnGroup<Entry> {
  readonly group: InboxGroupOf<Entry>
  readonly before: number
  readonly rows: readonly DrawnRow<Entry>[]
  readonly after: number
}

export interface RowWindow<Entry> {
  readonly groups: readonly DrawnGroup<Entry>[]
  readonly after: number
}

interface Keyed {
  readonly key: string
}

/** Of a long list what is near enough to be seen, and the row that has the focus. Gaps stand for the rest. */
export function toRowWindow<Entry extends Keyed>(
  groups: readonly InboxGroupOf<Entry>[],
  { top, bottom }: RowRange,
  heights: RowHeights,
  keptKey: string | null
): RowWindow<Entry> {
  const drawn: DrawnGroup<Entry>[] = []
  let groupTop = 0
  let before = 0
  for (const group of groups) {
    const { entries } = group
    const rowsTop = groupTop + heights.heading
    const height = heights.heading + entries.length * heights.row
    const isNear = groupTop < bottom && groupTop + height > top
    const keptPlace = entries.findIndex(({ key }) => key === keptKey)
    groupTop += height
    if (!isNear && keptPlace === -1) {
      before += height
      continue
    }
    const first = Math.max(0, Math.floor((top - rowsTop) / heights.row))
    const end = Math.min(entries.length, Math.ceil((bottom - rowsTop) / heights.row))
    const near = Array.from({ length: Math.max(0, end - first) }, (_, index) => first + index)
    const places =
      keptPlace === -1 || near.includes(keptPlace)
        ? near
        : [...near, keptPlace].toSorted((one, other) => one - other)
    let next = 0
    const rows = places.map((place) => {
      const skipped = place - next
      next = place + 1
      return { entry: entries[place]!, place, before: skipped * heights.row }
    })
    drawn.push({ group, before, rows, after: (entries.length - next) * heights.row })
    before = 0
  }
  return { groups: drawn, after: before }
}
