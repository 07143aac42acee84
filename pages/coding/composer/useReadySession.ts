import { useEffect, useRef, useState } from "react"
import { isOptimisticSessionId } from "../session-records/index.ts"

/** By the ids that this page gives: the service's own, as soon as there is one. */
const madeIds = new Map<string, PromiseWithResolvers<string>>()

function madeIdOf(startedAs: string): PromiseWithResolvers<string> {
  const made = madeIds.get(startedAs) ?? Promise.withResolvers<string>()
  madeIds.set(startedAs, made)
  return made
}

/** Whoever waits for the session goes on, also when its page has gone. */
export const tellSessionIsMade = (startedAs: string, sessionId: string): void =>
  madeIdOf(startedAs).resolve(sessionId)

/** Gives the session's own id, also to whoever asks before the service has made the session. */
export function useReadySession(sessionId: string): () => Promise<string> {
  const latest = useRef(sessionId)
  useEffect(() => {
    const before = latest.current
    latest.current = sessionId
    // After a restart nobody else hears of it.
    if (before !== sessionId && isOptimisticSessionId(before)) tellSessionIsMade(before, sessionId)
  }, [sessionId])
  const [whenReady] = useState(
    () => async () =>
      isOptimisticSessionId(latest.current) ? madeIdOf(latest.current).promise : latest.current
  )
  return whenReady
}
