import { useEffect, useRef, type FocusEvent } from "react"

/** Whoever has moved or deleted a row by keyboard goes on at the one that stands in its place. */
export function useFocusInList(items: readonly unknown[]) {
  const ref = useRef<HTMLDivElement>(null)
  const lastPlace = useRef(-1)
  const shown = useRef(items)
  useEffect(() => {
    if (shown.current === items) return
    shown.current = items
    // A row that goes away leaves the focus to the page, and tells nobody.
    if (lastPlace.current < 0 || document.activeElement !== document.body) return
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
    onBlur({ currentTarget, target, relatedTarget }: FocusEvent<HTMLElement>) {
      if (relatedTarget === null && currentTarget.contains(target)) lastPlace.current = -1
    }
  }
}
