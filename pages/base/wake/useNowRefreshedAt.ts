import { useEffect, useState } from "react"

/** The browser counts a longer delay as none at all. */
const MAX_TIMEOUT_MS = 2 ** 31 - 1

/**
 * The current date for whoever waits for a moment: it is taken again once `time` has come, also when
 * that was while the machine slept. `wakeSignal` takes a listener and gives the function that ends it.
 */
export function useNowRefreshedAt(
  time: Date | null | undefined,
  wakeSignal: (onWake: () => void) => () => void
): Date {
  const [now, setNow] = useState(() => new Date())
  const timeMs = time?.getTime()
  useEffect(() => {
    if (timeMs === undefined || now.getTime() >= timeMs) return undefined
    const refresh = (): void => setNow(new Date())
    const timer = setTimeout(refresh, Math.min(timeMs - Date.now(), MAX_TIMEOUT_MS))
    const stopListening = wakeSignal(refresh)
    return () => {
      clearTimeout(timer)
      stopListening()
    }
  }, [timeMs, now, wakeSignal])
  return now
}
