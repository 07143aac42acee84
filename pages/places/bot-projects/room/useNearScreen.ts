/*
 * Tells once when an element comes within the margin of the viewport, then stops observing it.
 */
import { useCallback, useState } from "react"

const NEAR_SCREEN_MARGIN = "400px"

/** Whether an element has come close to what is in sight. Once near, it stays so. */
export function useNearScreen(): {
  readonly isNear: boolean
  readonly observeNear: (element: Element | null) => (() => void) | undefined
} {
  const [isNear, setIsNear] = useState(false)
  // The empty dependency list keeps its identity, so as a callback ref it isn't detached and
  // attached on each render.
  const observeNear = useCallback((element: Element | null) => {
    if (!element) return undefined
    // Without the API nothing would ever report nearness, so it counts as near at once.
    if (typeof IntersectionObserver === "undefined") {
      setIsNear(true)
      return undefined
    }
    const observer = new IntersectionObserver(
      (entries) => {
        if (!entries.some(({ isIntersecting }) => isIntersecting)) return
        setIsNear(true)
        observer.disconnect()
      },
      { rootMargin: NEAR_SCREEN_MARGIN }
    )
    observer.observe(element)
    return () => observer.disconnect()
  }, [])
  return { isNear, observeNear }
}
