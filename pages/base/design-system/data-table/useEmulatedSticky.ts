import { useLayoutEffect, useState, type RefObject } from "react"
import { getScrollParent } from "./getScrollParent.ts"

/**
 * Keeps the header of a table in sight whose wrapper scrolls sideways: within that the browser does it no
 * more. Tells whether it has to.
 */
export function useEmulatedSticky(
  wrapper: RefObject<HTMLElement | null>,
  header: RefObject<HTMLElement | null>
): boolean {
  const [isTooWide, setIsTooWide] = useState(false)
  useLayoutEffect(() => {
    const element = wrapper.current!
    const table = element.firstElementChild!
    const observer = new ResizeObserver(() =>
      setIsTooWide(table.getBoundingClientRect().width > element.clientWidth + 1)
    )
    observer.observe(element)
    observer.observe(table)
    return () => observer.disconnect()
  }, [wrapper])

  useLayoutEffect(() => {
    const scroller = isTooWide && getScrollParent(wrapper.current!)
    return scroller ? keepInSight(header.current!, wrapper.current!, scroller) : undefined
  }, [wrapper, header, isTooWide])
  return isTooWide
}

function keepInSight(thead: HTMLElement, wrapper: HTMLElement, scroller: HTMLElement): () => void {
  const follow = () => {
    const table = wrapper.getBoundingClientRect()
    // Where it sticks stands in a variable, which the browser turns into pixels here.
    const stickyTop = Number.parseFloat(getComputedStyle(thead).scrollMarginTop) || 0
    const hidden = scroller.getBoundingClientRect().top + stickyTop - table.top
    const room = table.height - 2 * thead.offsetHeight
    const distance = Math.max(0, Math.min(hidden, room))
    thead.style.transform = distance > 0 ? `translateY(${distance}px)` : ""
  }
  follow()
  scroller.addEventListener("scroll", follow, { passive: true })
  return () => {
    scroller.removeEventListener("scroll", follow)
    thead.style.transform = ""
  }
}
