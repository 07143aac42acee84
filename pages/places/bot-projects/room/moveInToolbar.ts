import type { KeyboardEvent } from "react"
import {
  findFocusable,
  findPlaceAfterKey,
  runsRightToLeft
} from "../../../base/design-system/index.ts"

/** Which button a key leads to. Null: the key means something else. */
export const toolbarKeyTarget = (
  key: string,
  from: number,
  count: number,
  isRightToLeft = false
): number | null =>
  findPlaceAfterKey(key, { from, count, orientation: "horizontal", isRightToLeft, isRing: true })

/** Arrow keys go from button to button of the toolbar that hears them. */
export function moveInToolbar(event: KeyboardEvent<HTMLElement>): void {
  if (event.defaultPrevented) return
  const buttons = findFocusable(event.currentTarget, "button")
  const from = buttons.findIndex((button) => button === event.target)
  if (from === -1) return
  const isRightToLeft = runsRightToLeft(event.currentTarget)
  const to = toolbarKeyTarget(event.key, from, buttons.length, isRightToLeft)
  if (to === null) return
  event.preventDefault()
  buttons[to]?.focus()
}
