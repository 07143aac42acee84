import { useEffect, type RefObject } from "react"
import { findScroller } from "../../../base/design-system/index.ts"

/** In pixels: whoever is so near to the end wants to see what comes. */
const NEAR_END = 80

/** Keeps the end of a growing text in sight, until somebody scrolls back in it. */
export function useFollowedEnd(text: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const element = text.current!
    const scroller = findScroller(element)
    let isAtEnd = true
    const follow = () => {
      const { scrollHeight, scrollTop, clientHeight } = scroller
      isAtEnd = scrollHeight - scrollTop - clientHeight < NEAR_END
    }
    scroller.addEventListener("scroll", follow, { passive: true })
    const sizes = new ResizeObserver(() => {
      if (isAtEnd) scroller.scrollTop = scroller.scrollHeight
    })
    sizes.observe(element)
    return () => {
      scroller.removeEventListener("scroll", follow)
      sizes.disconnect()
    }
  }, [text])
}
