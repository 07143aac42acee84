import type { KeyboardEvent } from "react"

/** Which button a key leads to. Null: the key means something else. */
export function toolbarKeyTarget(
  key: string,
  from: number,
  count: number,
  isRightToLeft = false
): number | null {
  const step = isRightToLeft ? -1 : 1
  switch (key) {
    case "ArrowRight":
      return (from + step + count) % count
    case "ArrowLeft":
      return (from - step + count) % count
    case "Home":
      return 0
    case "End":
      return count - 1
    default:
      return null
  }
}

/** Arrow keys go from button to button of the toolbar that hears them. */
export function moveInToolbar(event: KeyboardEvent<HTMLElement>): void {
  if (event.defaultPrevented) return
  const buttons = [...event.currentTarget.querySelectorAll("button")]
  const from = buttons.findIndex((button) => button === event.target)
  if (from === -1) return
  const isRightToLeft = getComputedStyle(event.currentTarget).direction === "rtl"
  const to = toolbarKeyTarget(event.key, from, buttons.length, isRightToLeft)
  if (to === null) return
  event.preventDefault()
  buttons[to]?.focus()
}
