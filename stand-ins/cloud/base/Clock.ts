/*
 * Tells the time and waits for a moment, by the system's clock.
 */
import { setTimeout } from "node:timers/promises"

export interface Clock {
  readonly now: () => number
  /** Rejects when the signal aborts first. */
  readonly until: (time: number, signal: AbortSignal) => Promise<void>
}

export const systemClock: Clock = {
  now: Date.now,
  until: async (time, signal) => {
    // Without this, an aborted signal would go unnoticed when the time has already passed.
    signal.throwIfAborted()
    const left = time - Date.now()
    if (left > 0) await setTimeout(left, undefined, { signal })
  }
}
