import type { KeyboardEvent } from "react"
import { findPlaceAfterKey } from "../../../base/design-system/index.ts"

/** The arrows lead from marker to marker, Home and End to the first and the last one. */
export function moveMarkerFocus(
  event: KeyboardEvent<HTMLElement>,
  index: number,
  count: number,
  focus: (index: number) => void
): void {
  if (event.altKey || event.ctrlKey || event.metaKey || event.shiftKey) return
  const target = findPlaceAfterKey(event.key, { from: index, count, orientation: "vertical" })
  if (target === null) return
  event.preventDefault()
  focus(target)
}
