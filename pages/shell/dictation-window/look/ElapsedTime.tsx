/*
 * Shows the time since startedAtMs, read from the clock every 250 ms; it begins at zero and never
 * goes below, even if the clock is set back.
 */
import { useEffect, useState } from "react"
import { formatTime } from "#shared/helpers/values/formatTime.ts"

const TICK_MS = 250

export function ElapsedTime({ startedAtMs }: { readonly startedAtMs: number }) {
  const [now, setNow] = useState(startedAtMs)
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), TICK_MS)
    return () => clearInterval(timer)
  }, [])
  return <span className="tabular-nums">{formatTime(Math.max(0, now - startedAtMs))}</span>
}
