import { systemClock, type Clock } from "./Clock.ts"

/** How often a stopped clock is looked at. */
const lookEveryMs = 20

/** Goes with the system's, but for the time that it was stopped. */
export class StoppableClock implements Clock {
  #lostMs = 0
  #stoppedAt: number | null = null

  now = (): number => this.#stoppedAt ?? Date.now() - this.#lostMs

  until = async (time: number, signal: AbortSignal): Promise<void> => {
    signal.throwIfAborted()
    while (this.now() < time) {
      const next = this.#stoppedAt === null ? time + this.#lostMs : Date.now() + lookEveryMs
      await systemClock.until(next, signal)
    }
  }

  stop(): void {
    this.#stoppedAt ??= this.now()
  }

  goOn(): void {
    if (this.#stoppedAt === null) return
    this.#lostMs = Date.now() - this.#stoppedAt
    this.#stoppedAt = null
  }
}
