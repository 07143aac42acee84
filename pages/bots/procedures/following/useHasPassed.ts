import { useEffect, useState } from "react"
import {
  STREAM_LOST_AFTER_MS,
  STREAM_RECONNECTING_AFTER_MS,
  type TroubleLasted
} from "./streamStep.ts"

/** Whether this moment has come, in milliseconds since the epoch. Never without one. */
export function useHasPassed(at: number | null): boolean {
  const [passed, setPassed] = useState<number | null>(null)
  useEffect(() => {
    if (at === null) return undefined
    const timer = setTimeout(() => setPassed(at), Math.max(0, at - Date.now()))
    return () => clearTimeout(timer)
  }, [at])
  // What has passed says nothing of another moment.
  return at !== null && passed === at
}

/** How long it has been since then, as far as it matters for what people are told. */
export function useTroubleLasted(since: number | null): TroubleLasted {
  const isLong = useHasPassed(since === null ? null : since + STREAM_RECONNECTING_AFTER_MS)
  const isTooLong = useHasPassed(since === null ? null : since + STREAM_LOST_AFTER_MS)
  if (isTooLong) return "too_long"
  return isLong ? "long" : "briefly"
}
