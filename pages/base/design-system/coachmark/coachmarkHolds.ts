import { useLayoutEffect, useSyncExternalStore } from "react"

/** One for each part of the app that shows something more important than hints. */
const holds = new Set<symbol>()
const listeners = new Set<() => void>()

/** No coachmark shows while this component is there and `active`. */
export function useSivoPauseCoachmarks(active: boolean): void {
  useLayoutEffect(() => {
    if (!active) return undefined
    const hold = Symbol("hold")
    holds.add(hold)
    notify()
    return () => {
      // A reset may have taken it already.
      if (holds.delete(hold)) notify()
    }
  }, [active])
}

export function useSivoCoachmarksPaused(): boolean {
  return useSyncExternalStore(
    subscribe,
    () => holds.size > 0,
    () => false
  )
}

/** Lets coachmarks show again, whatever paused them. */
export function resetSivoCoachmarkHolds(): void {
  holds.clear()
  notify()
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

function notify(): void {
  for (const listener of listeners) listener()
}
