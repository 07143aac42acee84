import { useEffect, useState } from "react"

const DAY_CHECK_INTERVAL_MS = 60_000

const readStartOfToday = (): number => new Date().setHours(0, 0, 0, 0)

/** Follows the day while the window stays open over night. In milliseconds since 1970. */
export function useStartOfToday(): number {
  const [startOfToday, setStartOfToday] = useState(readStartOfToday)
  useEffect(() => {
    const timer = setInterval(() => setStartOfToday(readStartOfToday()), DAY_CHECK_INTERVAL_MS)
    return () => clearInterval(timer)
  }, [])
  return startOfToday
}
