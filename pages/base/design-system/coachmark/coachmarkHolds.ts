import { useLayoutEffect, useSyncExternalStore } from "react"
import { Listeners } from "#shared/helpers/values/Listeners.ts"

/** One for each part of the app that shows something more important than hints. */
const holds = new Set<symbol>()
const listeners = new Listeners()

/** No coachmark shows while this component is there and `active`. */
export function useSivoPauseCoachmarks(active: boolean): void {
  useLayoutEffect(() => {
    if (!active) return undefined
    const hold = Symbol("hold")
    holds.add(hold)
    listeners.tell()
    return () => {
      // A reset may have taken it already.
      if (holds.delete(hold)) listeners.tell()
    }
  }, [active])
}

export function useSivoCoachmarksPaused(): boolean {
  return useSyncExternalStore(
    listeners.subscribe,
    () => holds.size > 0,
    () => false
  )
}

/** Lets coachmarks show again, whatever paused them. */
export function resetSivoCoachmarkHolds(): void {
  holds.clear()
  listeners.tell()
}
