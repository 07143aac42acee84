import type { KeyboardEvent } from "react"
import { findPlaceAfterKey } from "../../../../base/design-system/index.ts"

/** For a list of elements with the role "option": arrows, Home and End lead from one to the next. */
export function moveFocusBetweenOptions(
  event: Pick<KeyboardEvent<HTMLElement>, "key" | "currentTarget" | "preventDefault">
): void {
  const options = [...event.currentTarget.querySelectorAll<HTMLElement>("[role=option]")]
  const from = options.findIndex((option) => option === document.activeElement)
  const walk = { from, count: options.length, orientation: "vertical" } as const
  const next = findPlaceAfterKey(event.key, walk)
  if (next === null) return
  event.preventDefault()
  options[next]?.focus()
}
