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

/** Terminals draw their text. */
const hasContent = (area: Element): boolean =>
  Boolean(area.textContent?.trim()) || area.querySelector("img") !== null
