/*
 * Recomputes the shadow of a scrolling element whenever it scrolls or a size changes, and writes
 * it straight to the style, without a render.
 */
import { useEffect, type RefObject } from "react"
import { getShadowRight } from "./getShadowRight.ts"

/** Keeps the shadow of a table that is scrolled sideways. */
export function useHiddenSideShadow(scroller: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const element = scroller.current
    if (!element) return undefined
    const update = () => {
      element.style.boxShadow = getShadowRight({ element, color: "var(--border-darker)" })
    }
    // An observer also reports once when it starts, which draws the first shadow.
    const sizes = new ResizeObserver(update)
    sizes.observe(element)
    // The content can grow while the scroller keeps its size.
    if (element.firstElementChild) sizes.observe(element.firstElementChild)
    element.addEventListener("scroll", update, { passive: true })
    return () => {
      sizes.disconnect()
      element.removeEventListener("scroll", update)
    }
  }, [scroller])
}
