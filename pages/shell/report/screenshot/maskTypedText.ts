import { TYPED_TEXT_SELECTOR } from "../typedText.ts"

const FIELD_MASK = "••••••"

const buttonTypes = ["button", "submit", "reset", "checkbox", "radio", "range", "color"]
const typedInput = `input${buttonTypes.map((type) => `:not([type="${type}"])`).join("")}`

/** A picture shows that something was written, and not what. */
export function maskTypedText(clone: ParentNode): void {
  for (const input of clone.querySelectorAll(typedInput))
    if (input.getAttribute("value")) input.setAttribute("value", FIELD_MASK)
  for (const area of clone.querySelectorAll(TYPED_TEXT_SELECTOR))
    if (hasContent(area)) area.textContent = FIELD_MASK
}

function hasContent(area: Element): boolean {
  const content = area.cloneNode(true) as Element
  // A placeholder is nobody's text: in a clone it stands in a style.
  for (const style of content.querySelectorAll("style")) style.remove()
  // Terminals draw their text.
  return Boolean(content.textContent?.trim()) || content.querySelector("img") !== null
}
