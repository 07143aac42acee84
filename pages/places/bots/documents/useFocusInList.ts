import { useEffect, useRef, type FocusEvent, type KeyboardEvent } from "react"
import { isFocusLost } from "../../../base/design-system/index.ts"

/**
 * Arrow keys lead from row to row. Whoever has moved or deleted one by keyboard goes on at the row that stands in its
 * place.
 */
export function useFocusInList(items: readonly unknown[]) {
  const ref = useRef<HTMLDivElement>(null)
  const lastPlace = useRef(-1)
  const shown = useRef(items)
  useEffect(() => {
    if (shown.current === items) return
    shown.current = items
    // A row that goes away leaves the focus to the page, and tells nobody.
    if (lastPlace.current < 0 || !isFocusLost()) return
    const rows = ref.current!.querySelectorAll("button")
    rows[Math.min(lastPlace.current, rows.length - 1)]?.focus({ preventScroll: true })
  }, [items])
  return {
    ref,
    // A row's menu speaks here, too, though it stands elsewhere.
    onFocus({ currentTarget, target }: FocusEvent<HTMLElement>) {
      const place = [...currentTarget.querySelectorAll("button")].findIndex((row) => row === target)
      if (place >= 0) lastPlace.current = place
    },
    onKeyDown(event: KeyboardEvent<HTMLElement>) {
      const rows = [...event.currentTarget.querySelectorAll("button")]
      const place = rows.findIndex((row) => row === event.target)
      const next = place < 0 ? undefined : rows[place + stepOf(event.key, rows)]
      if (!next || next === event.target) return
      event.preventDefault()
      next.focus()
    },
    onBlur({ currentTarget, target, relatedTarget }: FocusEvent<HTMLElement>) {
      if (relatedTarget === null && currentTarget.contains(target)) lastPlace.current = -1
    }
  }
}

/** In a grid, up and down lead to another line. */
function stepOf(key: string, rows: readonly HTMLElement[]): number {
  const [first] = rows
  const perLine = rows.filter(({ offsetTop }) => offsetTop === first?.offsetTop).length
  if (key === "ArrowDown") return perLine
  if (key === "ArrowUp") return -perLine
  if (perLine === 1 || (key !== "ArrowLeft" && key !== "ArrowRight")) return 0
  const isForward = (key === "ArrowRight") === first?.matches(":dir(ltr)")
  return isForward ? 1 : -1
}
