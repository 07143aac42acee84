import { useEffect, useState, type RefObject } from "react"
import { flushSync } from "react-dom"

/** The part of a list that is in the window, in pixels from the list's top. */
export interface Sight {
  readonly top: number
  readonly bottom: number
  /** So many rows stand side by side. */
  readonly columns: 1 | 2
}

/** It changes in steps, so that scrolling draws seldom. */
const stepPx = 57
const twoColumnsFromPx = 560
const everyPercent = Array.from({ length: 101 }, (_, percent) => percent / 100)

/** Follows what is in sight of a long list, and maybe all from there to the row that has the focus. */
export function useSight(
  list: RefObject<HTMLElement | null>,
  mostColumns: 1 | 2,
  reachesFocus = true
): Sight {
  // Pages open at their top.
  const [sight, setSight] = useState<Sight>(() => ({
    top: 0,
    bottom: innerHeight,
    columns: mostColumns
  }))
  useEffect(() => {
    const element = list.current!
    let last: Sight | undefined
    const look = () => {
      const next = see(element, mostColumns, reachesFocus)
      if (last?.top === next.top && last.bottom === next.bottom && last.columns === next.columns) {
        return
      }
      last = next
      // Before the next picture: rows that come later flash.
      flushSync(() => setSight(next))
    }
    const options = { capture: true, passive: true }
    const sizes = new ResizeObserver(look)
    sizes.observe(element)
    // What stands above can shrink, as in a search: the list then moves without a scroll.
    const moves = new IntersectionObserver(look, { threshold: everyPercent })
    moves.observe(element)
    document.addEventListener("scroll", look, options)
    window.addEventListener("resize", look)
    return () => {
      sizes.disconnect()
      moves.disconnect()
      document.removeEventListener("scroll", look, options)
      window.removeEventListener("resize", look)
    }
  }, [list, mostColumns, reachesFocus])
  return sight
}

function see(list: HTMLElement, mostColumns: 1 | 2, reachesFocus: boolean): Sight {
  const box = list.getBoundingClientRect()
  const focused =
    reachesFocus && list.contains(document.activeElement)
      ? document.activeElement?.getBoundingClientRect()
      : undefined
  // Whoever scrolls on with the focus in a row wants to find it there again.
  const top = Math.min(0, focused?.top ?? 0) - box.top
  const bottom = Math.max(innerHeight, focused?.bottom ?? 0) - box.top
  return {
    top: Math.floor(top / stepPx) * stepPx,
    bottom: Math.ceil(bottom / stepPx) * stepPx,
    columns: box.width < twoColumnsFromPx ? 1 : mostColumns
  }
}
