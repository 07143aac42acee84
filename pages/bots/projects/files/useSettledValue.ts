import { useEffect, useState } from "react"

/** A value that changes often, once it has stayed the same for a while. Null comes at once. */
export function useSettledValue<Value>(value: Value | null, delayMs: number): Value | null {
  const [settled, setSettled] = useState(value)
  // What was there before the null doesn't come back with the next value.
  if (value === null && settled !== null) setSettled(null)
  useEffect(() => {
    if (value === null) return undefined
    const timer = setTimeout(() => setSettled(() => value), delayMs)
    return () => clearTimeout(timer)
  }, [value, delayMs])
  return value === null ? null : settled
}
