import { useEffect, useState } from "react"

/** True once the condition has held all that time. */
export function useHasLastedFor(condition: boolean, durationMs: number): boolean {
  const [hasPassed, setHasPassed] = useState(false)
  useEffect(() => {
    if (!condition) return undefined
    const timer = setTimeout(setHasPassed, durationMs, true)
    return () => {
      clearTimeout(timer)
      setHasPassed(false)
    }
  }, [condition, durationMs])
  return condition && hasPassed
}
