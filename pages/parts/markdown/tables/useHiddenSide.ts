/*
 * Watches a scrolling element and its content, writes the shadow straight to its style, and
 * returns as state whether the content is wider than the element.
 */
import { useLayoutEffect, useState, type RefObject } from "react"
import { runsRightToLeft } from "../../../base/design-system/index.ts"
import { getShadowRight } from "./getShadowRight.ts"

/** Keeps the shadow of a table that is scrolled sideways, and tells whether there is anything to scroll. */
export function useHiddenSide(scroller: RefObject<HTMLElement | null>): boolean {
  const [isScrollable, setScrollable] = useState(false)
  useLayoutEffect(() => {
    const element = scroller.current
    if (!element) return undefined
    const isRightToLeft = runsRightToLeft(element)
    // Written to the style and not to state, so that scrolling draws nothing anew in React.
    const updateShadow = () => {
      element.style.boxShadow = getShadowRight({
        element,
        color: "var(--border-darker)",
        isRightToLeft
      })
    }
    const update = () => {
      setScrollable(element.scrollWidth > element.clientWidth)
      updateShadow()
    }
    update()
    const sizes = new ResizeObserver(update)
    sizes.observe(element)
    // A table that grows inside leaves the size of its scroller alone, so the content is observed
    // too.
    if (element.firstElementChild) sizes.observe(element.firstElementChild)
    element.addEventListener("scroll", updateShadow, { passive: true })
    return () => {
      sizes.disconnect()
      element.removeEventListener("scroll", updateShadow)
    }
  }, [scroller])
  return isScrollable
}
