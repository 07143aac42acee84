/*
 * Shares one list of headings between the code that reads them from the page and the component
 * that draws them. A reader hands a new list to `setTableOfContents`; it is compared with the
 * current one, and a real change reaches the users of the context together with the answer whether
 * the list is worth drawing.
 */
import { createContext, useCallback, useContext, useMemo, useState, type ReactNode } from "react"

export interface TableOfContentsItem {
  /** 1 for the highest headings. */
  readonly depth: number
  /** Of the heading's element. */
  readonly id: string
  readonly label: string
}

export interface TableOfContentsState {
  readonly items: readonly TableOfContentsItem[]
  /** There is enough to find one's way in. */
  readonly isRendered: boolean
  readonly setTableOfContents: (items: readonly TableOfContentsItem[]) => void
}

export const EMPTY_TABLE_OF_CONTENTS: readonly TableOfContentsItem[] = []

/**
 * What is used without a provider around: an empty list that is not drawn, and a setter that does
 * nothing.
 */
const TableOfContentsContext = createContext<TableOfContentsState>({
  items: EMPTY_TABLE_OF_CONTENTS,
  isRendered: false,
  setTableOfContents: () => {}
})

/** Around a document and the list of its headings. */
export function TableOfContentsProvider({ children }: { readonly children: ReactNode }) {
  const [items, setItems] = useState(EMPTY_TABLE_OF_CONTENTS)
  // An equal list is dropped in favour of the current one, so React sees the same state and the
  // context keeps its value. The setter itself never changes, so effects may depend on it without
  // running again.
  const setTableOfContents = useCallback(
    (next: readonly TableOfContentsItem[]) =>
      setItems((current) => (areTableOfContentsItemsEqual(current, next) ? current : next)),
    []
  )
  const state = useMemo(
    () => ({ items, isRendered: isTableOfContentsRendered(items), setTableOfContents }),
    [items, setTableOfContents]
  )
  return <TableOfContentsContext value={state}>{children}</TableOfContentsContext>
}

export const useTableOfContents = (): TableOfContentsState => useContext(TableOfContentsContext)

/**
 * A single heading gives no choice, so the list starts at two.
 */
const isTableOfContentsRendered = (items: readonly TableOfContentsItem[]): boolean =>
  items.length > 1

/**
 * Order counts too: the same headings in another order are not equal.
 */
export function areTableOfContentsItemsEqual(
  current: readonly TableOfContentsItem[],
  next: readonly TableOfContentsItem[]
): boolean {
  return (
    current.length === next.length &&
    current.every(({ depth, id, label }, index) => {
      const other = next[index]
      return depth === other?.depth && id === other.id && label === other.label
    })
  )
}
