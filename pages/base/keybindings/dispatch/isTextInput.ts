/**
 * Tells text entry from other focus by exclusion: an input type that is not in this list, such as
 * "date", counts as text.
 */
const typesWithoutText = new Set([
  "button",
  "checkbox",
  "color",
  "file",
  "image",
  "radio",
  "range",
  "reset",
  "submit"
])

/** Whether keys write into the element. */
export function isTextInput(element: Element | null): boolean {
  if (element instanceof HTMLInputElement) return !typesWithoutText.has(element.type)
  if (element instanceof HTMLTextAreaElement) return true
  return element instanceof HTMLElement && element.isContentEditable
}
