import type { ClipboardEvent } from "react"
import { extractSelectionRangeContent } from "./extractSelectionRangeContent.ts"
import { getTextContent } from "./getTextContent.ts"
import {
  cleanTextStyles,
  convertNewlinesToBreaks,
  removeSoftBreakElements,
  writeOutLayout
} from "./preparePaste.ts"
import { replaceCustomEmojiElements } from "./replaceCustomEmojiElements.ts"

/** Copies a selection that begins here so that it reads well elsewhere, wherever it ends. */
export function handleSelectionCopy(event: ClipboardEvent): void {
  const selection = getSelection()
  if (!selection || selection.isCollapsed) return
  if (isInsideRichTextEditor(selection.anchorNode) || isInsideRichTextEditor(selection.focusNode)) {
    return
  }
  const copy = document.createElement("div")
  for (let index = 0; index < selection.rangeCount; index++) {
    copy.append(...extractSelectionRangeContent(selection.getRangeAt(index)).childNodes)
  }
  replaceCustomEmojiElements(copy)
  cleanTextStyles(copy)
  removeSoftBreakElements(copy)
  convertNewlinesToBreaks(copy)
  const html = copy.innerHTML
  writeOutLayout(copy)
  event.preventDefault()
  event.clipboardData.setData("text/plain", getTextContent(copy))
  event.clipboardData.setData("text/html", html)
}

/** There the editor copies by itself. */
function isInsideRichTextEditor(node: Node | null): boolean {
  const element = node instanceof Element ? node : node?.parentElement
  return element instanceof HTMLElement && element.isContentEditable
}
