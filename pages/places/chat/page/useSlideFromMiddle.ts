import { useLayoutEffect, useRef, type RefObject } from "react"

/** Lets an element slide to where it stands once it is no longer in the middle of the page. */
export function useSlideFromMiddle(isInMiddle: boolean): RefObject<HTMLDivElement | null> {
  const element = useRef<HTMLDivElement>(null)
  const middle = useRef<number | null>(null)
  useLayoutEffect(() => {
    // Nothing is measured while an answer grows.
    if (!isInMiddle && middle.current === null) return
    const { top } = element.current!.getBoundingClientRect()
    const start = middle.current
    middle.current = isInMiddle ? top : null
    if (isInMiddle || start === null) return
    if (matchMedia("(prefers-reduced-motion: reduce)").matches) return
    element.current!.animate(
      { translate: [`0 ${start - top}px`, "0 0"] },
      { duration: 260, easing: "cubic-bezier(0.2, 0.7, 0.2, 1)" }
    )
  })
  return element
}
