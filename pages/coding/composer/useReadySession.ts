import { useEffect, useRef, useState } from "react"
import { isOptimisticSessionId } from "../session-records/index.ts"

/** Gives the session's own id, also to whoever asks before the service has made the session. */
export function useReadySession(sessionId: string): () => Promise<string> {
  const latest = useRef(sessionId)
  const [waiting] = useState(() => new Set<(id: string) => void>())
  useEffect(() => {
    latest.current = sessionId
    if (isOptimisticSessionId(sessionId)) return
    for (const resolve of waiting) resolve(sessionId)
    waiting.clear()
  }, [sessionId, waiting])
  const [whenReady] = useState(
    () => () =>
      new Promise<string>((resolve) => {
        if (isOptimisticSessionId(latest.current)) waiting.add(resolve)
        else resolve(latest.current)
      })
  )
  return whenReady
}
