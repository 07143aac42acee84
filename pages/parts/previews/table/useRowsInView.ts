import { useEffect, useState, type RefObject } from "react"
import { flushSync } from "react-dom"

/** So that scrolling draws seldom. */
const STEP_ROWS = 16

export interface RowsInView {
  readonly first: number
  /** Without itself. */
  readonly end: number
}

/** The rows of a fixed height that are in view of what scrolls, with some around them. */
export function useRowsInView(
  box: RefObject<HTMLElement | null>,
  rowHeight: number,
  rowCount: number
): RowsInView {
  const [view, setView] = useState({ first: 0, end: 4 * STEP_ROWS })
  useEffect(() => {
    const element = box.current!
    const look = () => {
      const { scrollTop, clientHeight } = element
      const step = Math.floor(scrollTop / rowHeight / STEP_ROWS)
      const steps = Math.ceil(clientHeight / rowHeight / STEP_ROWS) + 2
      const first = Math.max(0, step - 1) * STEP_ROWS
      const end = (step + steps) * STEP_ROWS
      // Before the next picture: rows that come later flash.
      flushSync(() =>
        setView((last) => (last.first === first && last.end === end ? last : { first, end }))
      )
    }
    const sizes = new ResizeObserver(look)
    sizes.observe(element)
    element.addEventListener("scroll", look, { passive: true })
    return () => {
      sizes.disconnect()
      element.removeEventListener("scroll", look)
    }
  }, [box, rowHeight])
  // The file may have become shorter.
  const end = Math.min(view.end, rowCount)
  return { first: Math.min(view.first, end), end }
}
