import { Clock, Effect, Queue, Stream } from "effect"

/** Changes that come together are told once. */
const MIN_PAUSE_MS = 50
const MAX_PAUSE_MS = 5000
/** Who works for a second on each change rests for four. */
const REST_PER_WORK = 4

/**
 * One turn now, and one whenever something is due again. What is slow to follow, such as a long log that
 * grows all the time, gets fewer turns.
 */
export const takeTurns = (due: Queue.Dequeue<void>): Stream.Stream<void> =>
  Stream.suspend(() => {
    let begunAt: number | null = null
    const next = Effect.gen(function* () {
      const now = yield* Clock.currentTimeMillis
      if (begunAt !== null) {
        const rest = (now - begunAt) * REST_PER_WORK
        yield* Queue.take(due)
        yield* Effect.sleep(Math.min(Math.max(rest, MIN_PAUSE_MS), MAX_PAUSE_MS))
        yield* Queue.clear(due)
      }
      begunAt = yield* Clock.currentTimeMillis
    })
    return Stream.fromEffectRepeat(next)
  })
