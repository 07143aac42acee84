import { useEffect, useState, type RefObject } from "react"
import { isItemInSight, toTurnByKey, turnAtViewport, type ItemOfTurn } from "./railTurns.ts"

/** The turn that the reader sees, or the one that was chosen for as long as it is in sight. */
export function useTurnInView(items: readonly ItemOfTurn[], frame: RefObject<HTMLElement | null>) {
  const [turnInView, setTurnInView] = useState<number | null>(null)
  const [selectedKey, select] = useState<string | null>(null)
  useEffect(() => {
    const scroller = frame.current?.querySelector<HTMLElement>("[data-chat-shell-scroll]")
    if (!scroller) return undefined
    const turnByKey = toTurnByKey(items)
    const latestTurn = items.at(-1)?.turn
    let request = 0
    const read = () => {
      request = 0
      setTurnInView(turnAtViewport(scroller, turnByKey, latestTurn))
      select((key) => (key !== null && isItemInSight(scroller, key) ? key : null))
    }
    // At most once for each frame.
    const follow = () => {
      request ||= requestAnimationFrame(read)
    }
    follow()
    scroller.addEventListener("scroll", follow, { passive: true })
    return () => {
      scroller.removeEventListener("scroll", follow)
      cancelAnimationFrame(request)
    }
  }, [items, frame])
  return { turnInView, selectedKey, select }
}
