import { useEffect, useState } from "react"

/** Who looks at an empty place for longer is told why. */
const SLOW_READ_MS = 5000

export function useIsOverdue(isWaiting: boolean): boolean {
  const [isOverdue, setOverdue] = useState(false)
  useEffect(() => {
    if (!isWaiting) return undefined
    const timer = setTimeout(() => setOverdue(true), SLOW_READ_MS)
    return () => {
      clearTimeout(timer)
      setOverdue(false)
    }
  }, [isWaiting])
  return isOverdue
}
