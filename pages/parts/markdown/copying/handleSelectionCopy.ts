import type { ClipboardEvent } from "react"
import { copyRanges } from "./copyRanges.ts"

/** Copies a selection that begins here so that it reads well elsewhere, wherever it ends. */
export function handleSelectionCopy(event: ClipboardEvent): void {
  const selection = getSelection()
  if (!selection || selection.isCollapsed) return
  if (isInsideRichTextEditor(selection.anchorNode) || isInsideRichTextEditor(selection.focusNode)) {
    return
  }
  const ranges = Array.from({ length: selection.rangeCount }, (_, index) =>
    selection.getRangeAt(index)
  )
  const { text, html } = copyRanges(ranges)
  event.preventDefault()
  event.clipboardData.setData("text/plain", text)
  event.clipboardData.setData("text/html", html)
}

/** There the editor copies by itself. */
function isInsideRichTextEditor(node: Node | null): boolean {
  const element = node instanceof Element ? node : node?.parentElement
  return element instanceof HTMLElement && element.isContentEditable
}
