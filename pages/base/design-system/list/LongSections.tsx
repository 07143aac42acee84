import { Fragment, useRef, type ReactNode } from "react"
import { cn } from "../kit/cn.ts"
import { useSight, type Sight } from "./useSight.ts"

/** In pixels: what is not drawn still has its place. */
const rowHeight = 57
const headingHeight = 32
const gap = 24

export interface LongSection<Item> {
  readonly key: string
  readonly title: string
  /** Before the title. */
  readonly icon?: ReactNode
  /** Only some of its items are here yet. */
  readonly hasMore?: boolean
  /** Leaves the line of the title empty, such as for a control. */
  readonly isHeadingHidden?: boolean
  readonly items: readonly Item[]
}

export interface LongSectionsProps<Item> {
  readonly sections: readonly LongSection<Item>[]
  readonly renderRow: (item: Item) => ReactNode
  /** For rows with a state of their own, which then stay with their items. */
  readonly getKey?: (item: Item) => string
  /** Two where there is room for them, unless this says one. */
  readonly columns?: 1 | 2
}

/**
 * Rows under headings, however many there are: only those in sight are drawn. A section without rows
 * stays away.
 */
export function LongSections<Item>({
  sections,
  renderRow,
  getKey,
  columns = 2
}: LongSectionsProps<Item>) {
  const list = useRef<HTMLDivElement>(null)
  const sight = useSight(list, columns)
  return (
    <div ref={list}>
      {findRowsInSight(sections, sight).map(({ items, first, above, below, ...section }) => {
        const { key, title, icon, count, hasMore, isHeadingHidden } = section
        return (
          <section key={key} aria-label={title} style={{ paddingBottom: gap }}>
            <h3
              className="flex items-center gap-1.5 text-ui-xs font-medium text-subtle"
              style={{ height: headingHeight }}
            >
              {isHeadingHidden ? (
                <span className="sr-only">{title}</span>
              ) : (
                <>
                  {icon}
                  <span className="truncate">{title}</span>
                  <span className="tabular-nums">{hasMore ? `${count}+` : count}</span>
                </>
              )}
            </h3>
            <div
              className={cn("grid gap-x-8", sight.columns === 2 ? "grid-cols-2" : "grid-cols-1")}
              style={{ gridAutoRows: rowHeight, paddingTop: above, paddingBottom: below }}
            >
              {items.map((item, index) => (
                // Without a key of their own, a search fills the same places anew.
                <Fragment key={getKey?.(item) ?? first + index}>{renderRow(item)}</Fragment>
              ))}
            </div>
          </section>
        )
      })}
    </div>
  )
}

interface SectionInSight<Item> extends LongSection<Item> {
  readonly count: number
  /** The place of the first one that is drawn. */
  readonly first: number
  /** In pixels, the place of what is not drawn. */
  readonly above: number
  readonly below: number
}

function findRowsInSight<Item>(
  sections: readonly LongSection<Item>[],
  { top, bottom, columns }: Sight
): readonly SectionInSight<Item>[] {
  const found: SectionInSight<Item>[] = []
  let firstRow = headingHeight
  for (const { items, ...section } of sections) {
    if (items.length === 0) continue
    const lines = Math.ceil(items.length / columns)
    const toLine = (y: number) => Math.min(Math.max(y, 0), lines)
    const first = toLine(Math.floor((top - firstRow) / rowHeight))
    const last = toLine(Math.ceil((bottom - firstRow) / rowHeight))
    found.push({
      ...section,
      count: items.length,
      items: items.slice(first * columns, last * columns),
      first: first * columns,
      above: first * rowHeight,
      below: (lines - last) * rowHeight
    })
    firstRow += lines * rowHeight + gap + headingHeight
  }
  return found
}
