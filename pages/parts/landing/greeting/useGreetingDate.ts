import { useContext, useEffect, useMemo, useState } from "react"
import { useIsHydrated } from "../../../base/design-system/index.ts"
import { getWallClockDate } from "./getWallClockDate.ts"
import { GreetingClockContext } from "./GreetingClockContext.ts"

const GREETING_CLOCK_REFRESH_MS = 60_000

/** The time by which a greeting is chosen, or null while it is not known. */
export function useGreetingDate(): Date | null {
  const isHydrated = useIsHydrated()
  const now = useRefreshedDate()
  const clock = useContext(GreetingClockContext)
  const { epochMs, timeZone } = clock ?? {}
  const written = useMemo(
    () =>
      epochMs === undefined || timeZone === undefined ? null : getWallClockDate(epochMs, timeZone),
    [epochMs, timeZone]
  )
  return isHydrated ? now : written
}

/** Follows the clock while the page stays open. */
export function useRefreshedDate(): Date {
  const [date, setDate] = useState(() => new Date())
  useEffect(() => {
    const timer = setInterval(() => setDate(new Date()), GREETING_CLOCK_REFRESH_MS)
    return () => clearInterval(timer)
  }, [])
  return date
}
