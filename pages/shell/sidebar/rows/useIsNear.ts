import { useEffect, useState, type RefObject } from "react"
import { SIDEBAR_VIEWPORT_SELECTOR } from "../sections/stuckHeaders.ts"

/** Rows are drawn this long before they come into view. */
const drawAheadPx = 600

/** Whether a part of the sidebar is where somebody sees it, or soon could. */
export function useIsNear(box: RefObject<HTMLElement | null>, isAsked: boolean): boolean {
  const [isNear, setIsNear] = useState(false)
  useEffect(() => {
    const element = box.current
    if (!element || !isAsked) return undefined
    const observer = new IntersectionObserver(
      (changes) => {
        // Whoever scrolls on with the focus in a row wants to find it there again.
        const hasFocus = element.contains(document.activeElement)
        setIsNear((changes.at(-1)?.isIntersecting ?? false) || hasFocus)
      },
      {
        root: element.closest(SIDEBAR_VIEWPORT_SELECTOR),
        rootMargin: `${drawAheadPx}px 0px`
      }
    )
    observer.observe(element)
    return () => observer.disconnect()
  }, [box, isAsked])
  return isNear
}
