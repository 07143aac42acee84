import type { KeyboardEvent } from "react"
import { makeKeyboardNavigationHandler } from "../keys/makeKeyboardNavigationHandler.ts"

/** The arrow key against the direction of the text leads out of a submenu, unless it still has a way to go. */
export const makeLeaveHandler = (isRightToLeft: boolean, onLeave: () => void) =>
  makeKeyboardNavigationHandler({
    [isRightToLeft ? "onArrowRight" : "onArrowLeft"]: (event: KeyboardEvent<HTMLElement>) => {
      if (!isAtStart(event.target)) return
      event.preventDefault()
      event.stopPropagation()
      onLeave()
    }
  })

function isAtStart(target: EventTarget): boolean {
  if (target instanceof HTMLInputElement) return target.selectionEnd === 0
  const tab = target instanceof Element ? target.closest("[role=tab]") : null
  return !tab?.previousElementSibling?.matches("[role=tab]")
}
