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

/** In a row, through which the same keys lead. */
const choices = ":is([role=tab], [role=radio])"

function isAtStart(target: EventTarget): boolean {
  if (target instanceof HTMLInputElement) return target.selectionEnd === 0
  const choice = target instanceof Element ? target.closest(choices) : null
  return !choice?.previousElementSibling?.matches(choices)
}
