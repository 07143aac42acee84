/*
 * Tells which block is the last to begin above the lower edge of the scroller, and reads that
 * again as the thread scrolls. It is null without a scroller or while no block begins in view or
 * above it.
 */
import { useEffect, useState, type RefObject } from "react"

/** The key of the last block that begins in view. */
export function useLastInView(frame: RefObject<HTMLElement | null>): string | null {
  const [key, setKey] = useState<string | null>(null)
  useEffect(() => {
    const scroller = frame.current?.querySelector<HTMLElement>("[data-chat-shell-scroll]")
    if (!scroller) return undefined
    let request = 0
    const read = (): void => {
      request = 0
      const { bottom } = scroller.getBoundingClientRect()
      const rows = [...scroller.querySelectorAll<HTMLElement>("[data-conversation-item-key]")]
      // Rows stand in page order, so the search from the end finds the lowest one. It may reach
      // far below the edge; only its top counts.
      const last = rows.findLast((row) => row.getBoundingClientRect().top < bottom)
      setKey(last?.dataset["conversationItemKey"] ?? null)
    }
    const follow = (): void => {
      // A frame that is already asked for has an id other than 0, so many scroll events lead to
      // one measurement per frame.
      request ||= requestAnimationFrame(read)
    }
    follow()
    scroller.addEventListener("scroll", follow, { passive: true })
    return () => {
      scroller.removeEventListener("scroll", follow)
      cancelAnimationFrame(request)
    }
  }, [frame])
  return key
}
