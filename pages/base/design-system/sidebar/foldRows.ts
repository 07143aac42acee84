const FOLD_ROW_ID_ATTRIBUTE = "data-fold-row-id"
export const SHOWN_WHEN_FOLDED_ATTRIBUTE = "data-shown-when-folded"
const FOLD_ROW_SELECTOR = `[${FOLD_ROW_ID_ATTRIBUTE}]`
const ACTIVE_BUTTON_SELECTOR = "[data-active]"

/** A row of a group that folds, as it stands in the page. */
export interface FoldRow {
  readonly id: string
  /** In pixels, from the top of the group. */
  readonly top: number
  /** In pixels; 0 while the row is folded away. */
  readonly height: number
  readonly isShownWhenFolded: boolean
}

export type FoldChange = "none" | "fold" | "shown-rows"

/** What a change of the page means for a group that was last `shown` folded or not. */
export function getChange(
  shown: boolean,
  previousRows: readonly FoldRow[],
  isFolded: boolean,
  rows: readonly FoldRow[]
): FoldChange {
  if (previousRows.length === 0 || rows.length === 0) return "none"
  if (isFolded !== shown) return "fold"
  if (!isFolded) return "none"
  const previous = new Map(previousRows.map((row) => [row.id, row.isShownWhenFolded]))
  const hasChanged = rows.some(
    ({ id, isShownWhenFolded }) => previous.has(id) && previous.get(id) !== isShownWhenFolded
  )
  return hasChanged ? "shown-rows" : "none"
}

/** `rowsElement` must be positioned: the rows' places are told from it. */
export function measureRows(rowsElement: HTMLElement): readonly FoldRow[] {
  return findRows(rowsElement).map((row) => ({
    id: row.getAttribute(FOLD_ROW_ID_ATTRIBUTE) ?? "",
    top: topWithin(row, rowsElement),
    height: row.offsetHeight,
    isShownWhenFolded:
      row.getAttribute(SHOWN_WHEN_FOLDED_ATTRIBUTE) === "true" ||
      row.querySelector(ACTIVE_BUTTON_SELECTOR) !== null
  }))
}

/** Where the page lays it out, whatever still moves on the way there. */
function topWithin(row: HTMLElement, ancestor: HTMLElement): number {
  let top = 0
  let element: Element | null = row
  while (element instanceof HTMLElement && element !== ancestor) {
    top += element.offsetTop
    element = element.offsetParent
  }
  return top
}

export function findRows(rowsElement: HTMLElement): readonly HTMLElement[] {
  return [...rowsElement.querySelectorAll<HTMLElement>(FOLD_ROW_SELECTOR)]
}
