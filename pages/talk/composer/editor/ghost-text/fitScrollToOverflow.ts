/**
 * Measures whether a text is wider than its window and hands distance and time of the scrolling to
 * the styles as custom properties. The observer measures once at the start and again at each
 * change of the window's size, until the returned function ends it.
 */
const FADE_WIDTH_PX = 24
const SCROLL_SPEED_PX_PER_SECOND = 40

/** A text that is wider than its window scrolls to its end. For the window's `ref`. */
export function fitScrollToOverflow(window: HTMLElement | null): (() => void) | undefined {
  if (!window) return undefined
  const fit = () => {
    const overflow = window.scrollWidth - window.clientWidth
    const distance = overflow + FADE_WIDTH_PX
    if (overflow > 0) {
      window.dataset.overflowing = "true"
      window.style.setProperty("--ghost-text-scroll-distance", `${-distance}px`)
      // Time grows with distance, so the speed stays the same: 76 px of overflow make 100 px and
      // 2500 ms.
      const durationMs = (distance / SCROLL_SPEED_PX_PER_SECOND) * 1000
      window.style.setProperty("--ghost-text-scroll-duration", `${durationMs}ms`)
    } else {
      delete window.dataset.overflowing
      window.style.removeProperty("--ghost-text-scroll-distance")
      window.style.removeProperty("--ghost-text-scroll-duration")
    }
  }
  const observer = new ResizeObserver(fit)
  observer.observe(window)
  return () => observer.disconnect()
}
