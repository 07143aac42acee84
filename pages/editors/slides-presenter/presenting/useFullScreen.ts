import { type RefObject, useEffect, useEffectEvent } from "react"

/** Fills the screen while it stands. Where that is refused it goes on in its window. */
export function useFullScreen(stage: RefObject<HTMLElement | null>, onLeave: () => void): void {
  const leave = useEffectEvent(onLeave)
  useEffect(() => {
    const element = stage.current
    if (!element) return undefined
    const follow = (): void => {
      if (document.fullscreenElement !== element) leave()
    }
    document.addEventListener("fullscreenchange", follow)
    element.requestFullscreen().catch(() => {})
    return () => {
      document.removeEventListener("fullscreenchange", follow)
      if (document.fullscreenElement === element) document.exitFullscreen().catch(() => {})
    }
  }, [stage])
}
