/*
 * Tells whether an element is within 200px of the viewport. Without IntersectionObserver it stays
 * true, so things still move; otherwise it starts false and follows the newest entry until the
 * observer is disconnected on cleanup.
 */
import { useEffect, useState, type RefObject } from "react"

const WEATHER_ANIMATION_ROOT_MARGIN = "200px"

const canWatch = typeof IntersectionObserver !== "undefined"

/** What nobody sees need not move. */
export function useIsNearViewport(element: RefObject<HTMLElement | null>): boolean {
  const [isNear, setIsNear] = useState(!canWatch)
  useEffect(() => {
    if (!canWatch) return undefined
    const watch = new IntersectionObserver(
      (entries) => setIsNear(entries.at(-1)?.isIntersecting ?? false),
      { rootMargin: WEATHER_ANIMATION_ROOT_MARGIN }
    )
    if (element.current) watch.observe(element.current)
    return () => watch.disconnect()
  }, [element])
  return isNear
}
