/*
 * Tells whether a scrolled element hides content above or below, measuring again on each scroll
 * and on size changes. The flags are state, so the caller is drawn again when one of them flips.
 */
import { useLayoutEffect, useState, type RefObject } from "react"

export interface ScrollEdges {
  readonly hasContentAbove: boolean
  readonly hasContentBelow: boolean
}

const NO_HIDDEN_CONTENT: ScrollEdges = { hasContentAbove: false, hasContentBelow: false }

/** At which edges of a scrolled element there is more to see. */
export function useScrollEdges(ref: RefObject<HTMLElement | null>): ScrollEdges {
  const [edges, setEdges] = useState(NO_HIDDEN_CONTENT)
  useLayoutEffect(() => {
    const element = ref.current
    if (!element) return undefined
    const measure = () => {
      const now = getScrollEdges(element)
      // Keeping the old object when both flags are equal lets React skip the render, as scroll
      // events come often.
      setEdges((before) => (isSame(before, now) ? before : now))
    }
    measure()
    element.addEventListener("scroll", measure, { passive: true })
    const sizes = new ResizeObserver(measure)
    // Growing content changes `scrollHeight` but not the box itself, so the children present at
    // mount are observed too.
    for (const observed of [element, ...element.children]) sizes.observe(observed)
    return () => {
      element.removeEventListener("scroll", measure)
      sizes.disconnect()
    }
  }, [ref])
  return edges
}

/** Sizes are rounded, so a single pixel is nothing hidden. */
function getScrollEdges({ scrollTop, scrollHeight, clientHeight }: HTMLElement): ScrollEdges {
  // With a content height of 600, a box of 240 and `scrollTop` at 359.5, half a pixel is left,
  // which counts as the end.
  return {
    hasContentAbove: scrollTop > 1,
    hasContentBelow: scrollHeight - clientHeight - scrollTop > 1
  }
}

const isSame = (one: ScrollEdges, other: ScrollEdges): boolean =>
  one.hasContentAbove === other.hasContentAbove && one.hasContentBelow === other.hasContentBelow
