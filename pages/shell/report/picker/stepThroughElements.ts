/*
 * Moves a keyboard choice from one element to another: up to the parent, down to the first visible
 * child, or sideways. Children and siblings count only when they have a size, touch the window and
 * don't carry the report's own attribute. The body is the top, and where no way leads on, the
 * starting element comes back.
 */
import { isOffViewport } from "../screenshot/isOffViewport.ts"
import { REPORT_UI_ATTRIBUTE } from "../typedText.ts"

export type Step = "larger" | "smaller" | "next" | "previous"

/** The element that somebody comes to from another one by keyboard; the same at the end of the way. */
export function stepThroughElements(from: Element, step: Step): Element {
  if (step === "smaller") return findShown(from.firstElementChild, "nextElementSibling") ?? from
  const parent = from === document.body ? null : from.parentElement
  if (step === "larger") return parent ?? from
  const side = step === "next" ? "nextElementSibling" : "previousElementSibling"
  let at: Element | null = from
  // Without a visible sibling the way goes on beside the parent, so the last item of a list leads
  // to what follows the list.
  while (at && at !== document.body) {
    const beside = findShown(at[side], side)
    if (beside) return beside
    at = at.parentElement
  }
  return from
}

function findShown(
  first: Element | null,
  side: "nextElementSibling" | "previousElementSibling"
): Element | null {
  let element = first
  while (element && !isShown(element)) element = element[side]
  return element
}

function isShown(element: Element): boolean {
  const rect = element.getBoundingClientRect()
  const hasSize = rect.width > 0 && rect.height > 0
  return hasSize && !isOffViewport(rect) && !element.hasAttribute(REPORT_UI_ATTRIBUTE)
}
