import type { BotDocumentBody } from "#shared/records/bots/documentBodies.ts"

/** Stands on whatever is about a document, such as a note that is being written: its value is the path. */
export const ENGAGED_ATTRIBUTE = "data-engaged-with-document"

/** What happens when a shown document has another version: the new one comes by itself, or is only offered. */
export function newVersionActionOf(
  body: BotDocumentBody["kind"],
  isHeld: boolean
): "reload" | "offer" {
  const keepsPlace = body !== "pdf" && body !== "image" && body !== "plugin_view"
  return keepsPlace && !isHeld ? "reload" : "offer"
}

/** Whether its reader is in the middle of something there. */
export function isHeld(path: string, body: HTMLElement | null): boolean {
  if (!body) return false
  const selection = getSelection()
  const isSelected =
    selection !== null &&
    !selection.isCollapsed &&
    (body.contains(selection.anchorNode) || body.contains(selection.focusNode))
  if (isSelected || body.contains(document.activeElement)) return true
  // Paths may hold quotes, so they can't stand in a selector.
  return [...document.querySelectorAll(`[${ENGAGED_ATTRIBUTE}]`)].some(
    (element) => element.getAttribute(ENGAGED_ATTRIBUTE) === path
  )
}
