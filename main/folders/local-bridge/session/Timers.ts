type TimerName =
  | "heartbeat"
  | "socketSilence"
  | "podSilence"
  | "gap"
  | "grace"
  | "notice"
  | "retry"
  | "flush"

/** A session's timers, one of each name. Once they are stopped, none starts any more. */
export class Timers {
  readonly #running = new Map<TimerName, NodeJS.Timeout>()
  #isStopped = false

  /** In place of the one that had the name. */
  set(name: TimerName, delayMs: number, run: () => void): void {
    this.clear(name)
    if (this.#isStopped) return
    const timer = setTimeout(
      () => {
        this.#running.delete(name)
        run()
      },
      Math.max(0, delayMs)
    )
    this.#running.set(name, timer)
  }

  repeat(name: TimerName, intervalMs: number, run: () => void): void {
    this.clear(name)
    if (!this.#isStopped) this.#running.set(name, setInterval(run, intervalMs))
  }

  has(name: TimerName): boolean {
    return this.#running.has(name)
  }

  clear(name: TimerName): void {
    clearTimeout(this.#running.get(name))
    this.#running.delete(name)
  }

  stop(): void {
    this.#isStopped = true
    for (const name of this.#running.keys()) this.clear(name)
  }
}
