/*
 * Turns Shift+F10 or the ContextMenu key into a contextmenu event on the focused element.
 */
import type { KeyboardEvent } from "react"

/** For rows: opens their context menu where a secondary click would. */
export function openFromKeyboard(event: KeyboardEvent | globalThis.KeyboardEvent): void {
  const isAsked = event.key === "ContextMenu" || (event.key === "F10" && event.shiftKey)
  if (!isAsked || !(event.target instanceof Element)) return
  event.preventDefault()
  // An element with left 100 and bottom 40 gets its menu at 112, 40.
  const { left, bottom } = event.target.getBoundingClientRect()
  event.target.dispatchEvent(
    new MouseEvent("contextmenu", {
      bubbles: true,
      cancelable: true,
      clientX: left + 12,
      clientY: bottom
    })
  )
}
