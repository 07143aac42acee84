/*
 * Gathers all ranges in one detached element, in the order given, and reads both clipboard forms
 * from it.
 */
import { extractSelectionRangeContent } from "./extractSelectionRangeContent.ts"
import { getTextContent } from "./getTextContent.ts"
import {
  cleanTextStyles,
  convertNewlinesToBreaks,
  removeSoftBreakElements,
  writeOutLayout
} from "./preparePaste.ts"
import { replaceCustomEmojiElements } from "./replaceCustomEmojiElements.ts"

/** What stands in parts of the page, so that it reads well elsewhere. */
export function copyRanges(ranges: readonly Range[]): {
  readonly text: string
  readonly html: string
} {
  const copy = document.createElement("div")
  for (const range of ranges) copy.append(...extractSelectionRangeContent(range).childNodes)
  replaceCustomEmojiElements(copy)
  cleanTextStyles(copy)
  removeSoftBreakElements(copy)
  convertNewlinesToBreaks(copy)
  // Read before writeOutLayout changes the same element: its tabs, list marks and brackets are for
  // plain text, and would stand in the HTML beside real lists and tables.
  const html = copy.innerHTML
  writeOutLayout(copy)
  return { text: getTextContent(copy), html }
}
