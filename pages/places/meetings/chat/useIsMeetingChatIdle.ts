import { useEffect, useState } from "react"

/** Whoever has just asked something reads, and needs no suggestions. */
const MEETING_CHAT_STARTER_PROMPT_IDLE_WINDOW_MS = 60_000

/** Turns by itself once the user has not written for a while. */
export function useIsMeetingChatIdle({
  lastUserMessageAt
}: {
  readonly lastUserMessageAt: Date | null
}): boolean {
  const [now, setNow] = useState(Date.now)
  const idleAt = lastUserMessageAt
    ? lastUserMessageAt.getTime() + MEETING_CHAT_STARTER_PROMPT_IDLE_WINDOW_MS
    : 0
  useEffect(() => {
    if (idleAt <= now) return undefined
    // Timers may be early by a moment, and messages of another window come late.
    const timer = setTimeout(() => setNow(Date.now()), idleAt - Date.now())
    return () => clearTimeout(timer)
  }, [idleAt, now])
  return idleAt <= now
}
