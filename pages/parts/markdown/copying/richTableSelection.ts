/*
 * Tells how much of a rich table a selection covers by comparing text, not nodes. The table in
 * full travels as HTML in an attribute, from which a context is made, and its cell texts give the
 * words to compare with. The check for a whole table goes from cheap to broad: the range's ends,
 * then each `td`, then the text of the entire selection. Both sides of a comparison go through the
 * same normalizing, or white space alone would make them differ.
 */
import { toOneLine } from "#shared/helpers/values/toOneLine.ts"
import {
  RICH_TABLE_CLASSNAME,
  RICH_TABLE_INNER_HTML_ATTRIBUTE_NAME,
  RICH_TABLE_TITLE_BAR_CLASSNAME
} from "../tables/richTableMarks.ts"
import { getTextContent } from "./getTextContent.ts"

export interface RichTableContext {
  /** The table in full. */
  readonly html: string
}

/**
 * The element itself may carry the attribute. An empty attribute counts as none.
 */
export function findInheritedRichTableContext(element: Element | null): RichTableContext | null {
  const html = element
    ?.closest(`[${RICH_TABLE_INNER_HTML_ATTRIBUTE_NAME}]`)
    ?.getAttribute(RICH_TABLE_INNER_HTML_ATTRIBUTE_NAME)
  return html ? { html } : null
}

export function getRichTableContextText({ html }: RichTableContext): string {
  // Read where nothing in it can load or run.
  const { body } = new DOMParser().parseFromString(html, "text/html")
  // Empty cells drop out, so that they add no separators. A table with no words in its cells gives
  // the text of the whole body instead.
  const cells = Array.from(body.querySelectorAll("th, td"), (cell) =>
    normalizeClipboardText(getTextContent(cell))
  ).filter(Boolean)
  return cells.length > 0 ? cells.join(" ") : getTextContent(body)
}

export function findRichTableElement(element: Element | null): Element | null {
  const rich = `.${RICH_TABLE_CLASSNAME}`
  if (!element || element.matches(rich)) return element
  return element.querySelector(rich) ?? element.closest(rich)
}

export function isCellFullySelectedByRange(range: Range, cell: Element): boolean {
  // Without this an empty cell outside the range would pass, since both texts would be "".
  if (!range.intersectsNode(cell)) return false
  const whole = contentsOf(cell)
  return textOf(clip(range, whole)) === textOf(whole)
}

export function findRichTableTitleBarElement(element: Element | null): Element | null {
  // Goes outwards from the element itself; the first ancestor with a title bar anywhere inside it
  // decides.
  for (let parent = element; parent; parent = parent.parentElement) {
    const title = parent.querySelector(`.${RICH_TABLE_TITLE_BAR_CLASSNAME}`)
    if (title) return title
  }
  return null
}

export function isRichTableTitleBarIncludedInRange(range: Range, element: Element): boolean {
  const title = findRichTableTitleBarElement(element)
  return (
    title !== null && range.intersectsNode(title) && textOf(clip(range, contentsOf(title))) !== ""
  )
}

export function isFullRichTableSelection(
  range: Range,
  element: Element | null,
  context: RichTableContext
): boolean {
  const table = findRichTableElement(element)
  if (table) {
    const whole = contentsOf(table)
    // Zero or less at the start and zero or more at the end: the range begins no later and ends no
    // earlier than the table's contents.
    const isWhole =
      range.compareBoundaryPoints(Range.START_TO_START, whole) <= 0 &&
      range.compareBoundaryPoints(Range.END_TO_END, whole) >= 0
    const cells = Array.from(table.querySelectorAll("td"))
    // `every` holds for an empty list, hence the check of the length. Header cells are not asked
    // for.
    if (
      isWhole ||
      (cells.length > 0 && cells.every((cell) => isCellFullySelectedByRange(range, cell)))
    )
      return true
  }
  return textOf(range) === normalizeClipboardText(getRichTableContextText(context))
}

/** Only the words count: between cells a selection has other white space than a text. */
function normalizeClipboardText(text: string): string {
  return toOneLine(text)
}

function textOf(range: Range): string {
  return normalizeClipboardText(getTextContent(range.cloneContents()))
}

function contentsOf(element: Element): Range {
  const range = document.createRange()
  range.selectNodeContents(element)
  return range
}

/** The part of a range that lies in another one. They touch. */
function clip(range: Range, within: Range): Range {
  const part = range.cloneRange()
  // Each end moves only where the range reaches beyond the other one, which leaves the overlap.
  // The caller's range stays as it was, because a clone is cut.
  if (part.compareBoundaryPoints(Range.START_TO_START, within) <= 0) {
    part.setStart(within.startContainer, within.startOffset)
  }
  if (part.compareBoundaryPoints(Range.END_TO_END, within) >= 0) {
    part.setEnd(within.endContainer, within.endOffset)
  }
  return part
}
