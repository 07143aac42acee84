import { useEffect, useState } from "react"
import type { OutboxMessage } from "./OutboxMessage.ts"

/** Until then nobody needs to hear that it is on its way. */
export const SENDING_LINE_AFTER_MS = 1500
/** What passes quickly isn't named before. */
export const FLEETING_LINE_UNTIL_MS = 8000
export const STILL_SENDING_AFTER_MS = 30_000

/** When what is said of a message on its way changes next. */
export function nextLineChangeAt(outbox: readonly OutboxMessage[], now: number): number | null {
  const times = outbox
    .filter(({ status }) => status.kind === "sending")
    .flatMap(({ sentAt }) => [
      sentAt + SENDING_LINE_AFTER_MS,
      sentAt + FLEETING_LINE_UNTIL_MS,
      sentAt + STILL_SENDING_AFTER_MS
    ])
    .filter((time) => time > now)
  return times.length === 0 ? null : Math.min(...times)
}

/** Steps on exactly when such a line has to change. */
export function useSendingClock(outbox: readonly OutboxMessage[]): number {
  const [now, setNow] = useState(0)
  const next = nextLineChangeAt(outbox, now)
  useEffect(() => {
    if (next === null) return undefined
    const timer = setTimeout(
      () => setNow(Math.max(Date.now(), next)),
      Math.max(0, next - Date.now())
    )
    return () => clearTimeout(timer)
  }, [next])
  return now
}
