import { useEffect, useLayoutEffect, useMemo, useRef, useState, type ReactNode } from "react"
import { findRowAt, RowPlaces, type RowHeights } from "./RowPlaces.ts"
import { useSight } from "./useSight.ts"

/** In pixels: whoever scrolls on finds the next rows there already. */
const beyondSight = 300
/** In pixels, for the first drawing. */
const assumedWidth = 600

export interface LongListProps<Item extends object> {
  readonly items: readonly Item[]
  /** A row with a state of its own stays with its item. */
  readonly getKey: (item: Item, index: number) => string
  /** In pixels, for a row that hasn't been drawn yet, in a list of this width. */
  readonly estimateHeight: (item: Item, width: number) => number
  readonly renderRow: (item: Item, index: number) => ReactNode
  /** The place of a row to begin with, instead of the first one. Another one brings that into sight. */
  readonly shownIndex?: number | undefined
}

interface Measured<Item extends object> extends RowHeights<Item> {
  /** Of the list: at another width, rows have other heights. */
  readonly width: number
}

const notMeasured = <Item extends object>(): Measured<Item> => ({
  width: 0,
  byItem: new WeakMap(),
  version: 0,
  changedFrom: 0
})

/**
 * Rows of any height, however many there are: only those in sight are drawn. Space for the others keeps the scroll bar
 * true. The browser holds what is read in its place when a row turns out to be higher than that.
 */
export function LongList<Item extends object>({
  items,
  getKey,
  estimateHeight,
  renderRow,
  shownIndex
}: LongListProps<Item>) {
  const list = useRef<HTMLDivElement>(null)
  const sight = useSight(list, 1, false)
  const [focusedIndex, setFocusedIndex] = useState<number>()
  const [measured, setMeasured] = useState<Measured<Item>>(notMeasured)
  const [places] = useState(() => new RowPlaces<Item>())
  const tops = useMemo(() => {
    const width = measured.width || assumedWidth
    return places.read(items, measured, (item) => estimateHeight(item, width))
  }, [places, items, measured, estimateHeight])
  const drawn = useMemo(() => {
    const indices = new Set([focusedIndex, shownIndex].filter((index) => index !== undefined))
    const last = findRowAt(tops, sight.bottom + beyondSight)
    for (let index = findRowAt(tops, sight.top - beyondSight); index <= last; index += 1) {
      indices.add(index)
    }
    return [...indices].filter((index) => index < items.length).toSorted((a, b) => a - b)
  }, [items, tops, sight, focusedIndex, shownIndex])

  useLayoutEffect(() => {
    const next = measure(list.current!, items, drawn, measured)
    if (next !== measured) setMeasured(next)
  }, [items, drawn, measured])
  useEffect(() => {
    const element = list.current!
    const widths = new ResizeObserver(() =>
      setMeasured((last) => (last.width === element.clientWidth ? last : { ...last }))
    )
    widths.observe(element)
    return () => widths.disconnect()
  }, [])
  // Before that, the rows above have other heights.
  const isMeasured = measured.width > 0
  useLayoutEffect(() => {
    if (shownIndex === undefined || !isMeasured) return
    findRow(list.current!, shownIndex)?.scrollIntoView({ block: "center" })
  }, [shownIndex, isMeasured])

  const rows: ReactNode[] = []
  let bottom = 0
  const leaveSpace = (until: number, key: string) => {
    if (until > bottom) rows.push(<div key={key} aria-hidden style={{ height: until - bottom }} />)
  }
  for (const index of drawn) {
    const item = items[index]!
    leaveSpace(tops[index]!, `space before ${index}`)
    rows.push(
      <div
        key={getKey(item, index)}
        role="listitem"
        aria-setsize={items.length}
        aria-posinset={index + 1}
        data-index={index}
        // Whoever scrolls on with the focus in a row wants to find it there again.
        onFocus={() => setFocusedIndex(index)}
        onBlur={({ target }) => {
          // A window that is left keeps its focus for later.
          if (target !== document.activeElement) setFocusedIndex(undefined)
        }}
      >
        {renderRow(item, index)}
      </div>
    )
    bottom = tops[index + 1]!
  }
  leaveSpace(tops[items.length]!, "space after all")
  return (
    <div ref={list} role="list">
      {rows}
    </div>
  )
}

const findRow = (list: HTMLElement, index: number): Element | null =>
  list.querySelector(`:scope > [data-index="${index}"]`)

/** The same object when all is as it was. */
function measure<Item extends object>(
  list: HTMLElement,
  items: readonly Item[],
  drawn: readonly number[],
  last: Measured<Item>
): Measured<Item> {
  const width = list.clientWidth
  // Rows of a hidden page have no height, and all of them would be in sight.
  if (width === 0) return last
  const isSameWidth = width === last.width
  const byItem = isSameWidth ? last.byItem : new WeakMap<Item, number>()
  let changedFrom = isSameWidth ? items.length : 0
  for (const index of drawn) {
    const item = items[index]!
    const height = findRow(list, index)?.getBoundingClientRect().height ?? 0
    if (Math.abs((byItem.get(item) ?? 0) - height) < 0.5) continue
    byItem.set(item, height)
    changedFrom = Math.min(changedFrom, index)
  }
  const hasChanged = changedFrom < items.length || !isSameWidth
  return hasChanged ? { width, byItem, version: last.version + 1, changedFrom } : last
}
