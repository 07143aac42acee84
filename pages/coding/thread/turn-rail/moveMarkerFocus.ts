import type { KeyboardEvent } from "react"

/** The arrows lead from marker to marker, Home and End to the first and the last one. */
export function moveMarkerFocus(
  event: KeyboardEvent<HTMLElement>,
  index: number,
  count: number,
  focus: (index: number) => void
): void {
  if (event.altKey || event.ctrlKey || event.metaKey || event.shiftKey) return
  const targets: Readonly<Record<string, number>> = {
    ArrowUp: Math.max(0, index - 1),
    ArrowDown: Math.min(count - 1, index + 1),
    Home: 0,
    End: count - 1
  }
  const target = Object.hasOwn(targets, event.key) ? targets[event.key] : undefined
  if (target === undefined) return
  event.preventDefault()
  focus(target)
}
