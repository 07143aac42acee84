import { useEffect, useState } from "react"

/** Milliseconds since it was switched on, with each frame. 0 while it is off. */
export function useAnimationClock(active: boolean): number {
  const [time, setTime] = useState(0)
  useEffect(() => {
    if (!active) return undefined
    const start = performance.now()
    const tick = () => {
      setTime(performance.now() - start)
      frame = requestAnimationFrame(tick)
    }
    let frame = requestAnimationFrame(tick)
    return () => {
      cancelAnimationFrame(frame)
      setTime(0)
    }
  }, [active])
  return active ? time : 0
}
