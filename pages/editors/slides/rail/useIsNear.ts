import { useCallback, useState } from "react"

/** Whether an element is in view or a screen away. Hundreds of drawings at once would take all memory. */
export function useIsNear() {
  const [isNear, setIsNear] = useState(false)
  const observeNear = useCallback((element: HTMLElement | null) => {
    if (!element) return undefined
    const observer = new IntersectionObserver(
      ([entry]) => setIsNear(entry?.isIntersecting ?? false),
      { rootMargin: "100% 0px" }
    )
    observer.observe(element)
    return () => observer.disconnect()
  }, [])
  return { isNear, observeNear }
}
