import type { ClipboardEvent } from "react"
import { getTextContent } from "./getTextContent.ts"
import { stripNonSelectableChrome } from "./nonCopyable.ts"
import { replaceCustomEmojiElements } from "./replaceCustomEmojiElements.ts"

/** Copies the text of custom emojis in place of their pictures. Any other copy goes on as it is. */
export function handleCustomEmojiCopy(event: ClipboardEvent): void {
  const selection = getSelection()
  if (event.defaultPrevented || !selection || selection.isCollapsed) return
  const copy = document.createElement("div")
  for (let index = 0; index < selection.rangeCount; index++) {
    copy.append(selection.getRangeAt(index).cloneContents())
  }
  if (!replaceCustomEmojiElements(copy)) return
  stripNonSelectableChrome(copy)
  event.preventDefault()
  event.clipboardData.setData("text/plain", getTextContent(copy))
  event.clipboardData.setData("text/html", copy.innerHTML)
}
