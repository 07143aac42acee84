import type { KeyboardEvent } from "react"
import {
  findFocusableElement,
  focusFirstFocusableElement,
  focusLastFocusableElement,
  focusNextFocusableElement,
  focusPreviousFocusableElement
} from "./findFocusableElement.ts"

const walk =
  (move: (from: Element) => void) =>
  (event: KeyboardEvent<HTMLElement>): void => {
    event.preventDefault()
    move(event.currentTarget)
  }

/** Up and down, from the element that has the handler. */
export const walkKeys = {
  onArrowUp: walk(focusPreviousFocusableElement),
  onArrowDown: walk(focusNextFocusableElement)
}

const listOf = (item: Element): Element | null => item.closest("[data-navigation-boundary]")

/** The same in a short menu: after its end comes its beginning. */
export const ringKeys = {
  onArrowUp: walk((item) => {
    const previous = findFocusableElement(item, { lookup: "backward" })
    if (previous) previous.focus()
    else focusLastFocusableElement(listOf(item))
  }),
  onArrowDown: walk((item) => {
    const next = findFocusableElement(item, { lookup: "forward" })
    if (next) next.focus()
    else focusFirstFocusableElement(listOf(item))
  })
}
