import { useCallback, useState } from "react"

/** The element that scrolls the text, once it is there. */
export function useBubbleMenuScrollTarget() {
  const [scrollTarget, setScrollTarget] = useState<HTMLElement>()
  const scrollTargetRef = useCallback(
    (element: HTMLElement | null) => setScrollTarget(element ?? undefined),
    []
  )
  return { scrollTargetRef, scrollTarget }
}
