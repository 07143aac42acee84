/*
 * Tells whether a scrolling element stands below its start, read once on attaching and then on
 * each scroll event.
 */
import { useCallback, useState } from "react"

/** Whether somebody has scrolled away from the beginning. */
export function useIsScrolled() {
  const [value, setValue] = useState(false)
  // Stable, so that React doesn't detach and attach it on each render.
  const viewportRef = useCallback((viewport: HTMLElement | null) => {
    if (!viewport) return undefined
    const follow = (): void => setValue(viewport.scrollTop > 0)
    follow()
    viewport.addEventListener("scroll", follow, { passive: true })
    return () => viewport.removeEventListener("scroll", follow)
  }, [])
  return { value, viewportRef }
}
