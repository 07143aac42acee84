export interface LatestRequestScheduler<Answer> {
  /** Takes the place of a request that still waits. */
  readonly schedule: (request: () => Promise<Answer>, deliver: (answer: Answer) => void) => void
  /** Nothing that was asked until now is delivered any more. */
  readonly cancel: () => void
}

/** One request runs, and one waits: what lies between is out of date before its turn. */
export function createLatestRequestScheduler<Answer>(): LatestRequestScheduler<Answer> {
  let waiting: (() => Promise<void>) | null = null
  let isRunning = false
  let generation = 0
  const run = async (): Promise<void> => {
    isRunning = true
    while (waiting) {
      const next = waiting
      waiting = null
      await next()
    }
    isRunning = false
  }
  return {
    schedule(request, deliver) {
      const own = generation
      waiting = async () => {
        try {
          const answer = await request()
          if (own === generation) deliver(answer)
        } catch {
          // The next move asks again.
        }
      }
      if (!isRunning) void run()
    },
    cancel() {
      generation += 1
      waiting = null
    }
  }
}
