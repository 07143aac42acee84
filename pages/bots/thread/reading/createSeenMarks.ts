interface SeenMarksOptions {
  /** Up to there the thread counts as read already. Times are milliseconds since the epoch. */
  readonly seenAt: number | null
  readonly delayMs: number
  readonly send: (at: number) => Promise<unknown>
}

export interface SeenMarks {
  readonly request: (at: number) => void
  /** Sends at once what waits. */
  readonly flush: () => void
}

const LONGEST_DELAY_MS = 60_000

/**
 * Tells how far a thread was read: once for many lines, however long its bot goes on writing, and again
 * until the service has heard it.
 */
export function createSeenMarks({ seenAt, delayMs, send }: SeenMarksOptions): SeenMarks {
  let sent = seenAt
  let pending: number | null = null
  let timer: ReturnType<typeof setTimeout> | undefined
  let failures = 0
  const wait = (): void => {
    timer ??= setTimeout(flush, Math.min(LONGEST_DELAY_MS, delayMs * 2 ** failures))
  }
  const flush = (): void => {
    clearTimeout(timer)
    timer = undefined
    if (pending === null) return
    const at = pending
    sent = at
    pending = null
    send(at).then(
      () => (failures = 0),
      () => {
        failures++
        pending ??= at
        wait()
      }
    )
  }
  return {
    request(at) {
      const known = pending ?? sent
      if (known !== null && at <= known) return
      pending = at
      wait()
    },
    flush
  }
}
