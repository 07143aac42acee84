import type { KeyboardEvent } from "react"

/** For a list of elements with the role "option": arrows, Home and End lead from one to the next. */
export function moveFocusBetweenOptions(
  event: Pick<KeyboardEvent<HTMLElement>, "key" | "currentTarget" | "preventDefault">
): void {
  const options = [...event.currentTarget.querySelectorAll<HTMLElement>("[role=option]")]
  const current = options.findIndex((option) => option === document.activeElement)
  const last = options.length - 1
  const places = new Map([
    ["ArrowDown", Math.min(current + 1, last)],
    ["ArrowUp", Math.max(current - 1, 0)],
    ["Home", 0],
    ["End", last]
  ])
  const next = places.get(event.key)
  if (next === undefined) return
  event.preventDefault()
  options[next]?.focus()
}
