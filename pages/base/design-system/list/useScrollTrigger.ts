import { useCallback, type RefCallback } from "react"

export interface ScrollTrigger {
  /** For an element at the end of the list. */
  readonly bottomScrollTriggerRef: RefCallback<Element>
}

/** Tells when the end of a list comes into sight, so that it can go on. */
export function useScrollTrigger({
  onBottomScrollReached
}: {
  readonly onBottomScrollReached: () => void
}): ScrollTrigger {
  const bottomScrollTriggerRef = useCallback(
    (element: Element | null) => {
      const observer = new IntersectionObserver(
        (entries) => {
          if (entries.some((entry) => entry.isIntersecting)) onBottomScrollReached()
        },
        { threshold: 0.1 }
      )
      if (element) observer.observe(element)
      return () => observer.disconnect()
    },
    [onBottomScrollReached]
  )
  return { bottomScrollTriggerRef }
}
