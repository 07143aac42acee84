import type { KeyboardEvent } from "react"
import { focusNextFocusableElement, focusPreviousFocusableElement } from "./findFocusableElement.ts"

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
