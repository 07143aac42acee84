import { Fragment, useCallback, useState, type Key, type ReactNode } from "react"
import { useScrollTrigger } from "./useScrollTrigger.ts"

export interface ListPagesProps<Item> {
  readonly items: readonly Item[]
  readonly getKey: (item: Item) => Key
  /** Of an item that has to be there, such as the one that the keys are on. */
  readonly neededIndex?: number
  /** So many are drawn at first, and then at a time. */
  readonly pageLength?: number
  readonly children: (item: Item, index: number) => ReactNode
}

/** Draws a long list as far as somebody has scrolled: the first look at it costs the same for any length. */
export function ListPages<Item>({
  items,
  getKey,
  neededIndex = 0,
  pageLength = 50,
  children
}: ListPagesProps<Item>) {
  const [length, setLength] = useState(pageLength)
  if (neededIndex >= length) setLength(neededIndex + pageLength)
  const onBottomScrollReached = useCallback(
    () => setLength((before) => before + pageLength),
    [pageLength]
  )
  const { bottomScrollTriggerRef } = useScrollTrigger({ onBottomScrollReached })
  return (
    <>
      {items.slice(0, length).map((item, index) => (
        <Fragment key={getKey(item)}>{children(item, index)}</Fragment>
      ))}
      {length < items.length && (
        // It reaches up into the list, so that the next rows are there before the last one is seen.
        // A new element for each page, for an observer tells only of changes.
        <div
          key={`until ${length}`}
          ref={bottomScrollTriggerRef}
          className="pointer-events-none -mt-60 h-60 shrink-0"
        />
      )}
    </>
  )
}
