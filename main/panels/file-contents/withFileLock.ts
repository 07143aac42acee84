/*
 * Runs tasks with the same key one at a time and lets other keys go on beside them, keeping a lock
 * in the map only while somebody holds it or waits.
 */
import { Effect, Semaphore } from "effect"

interface FileLock {
  readonly lock: Semaphore.Semaphore
  users: number
}

const locks = new Map<string, FileLock>()

/** One after the other for each key. */
export const withFileLock = <Result, Failure, Services>(
  key: string,
  task: Effect.Effect<Result, Failure, Services>
): Effect.Effect<Result, Failure, Services> =>
  Effect.acquireUseRelease(
    Effect.sync(() => {
      const entry = locks.get(key) ?? { lock: Semaphore.makeUnsafe(1), users: 0 }
      locks.set(key, entry)
      // Counted before the wait for the permit, so a holder who leaves does not delete a lock that
      // others wait for.
      entry.users += 1
      return entry
    }),
    ({ lock }) => lock.withPermit(task),
    (entry) =>
      Effect.sync(() => {
        entry.users -= 1
        if (entry.users === 0) locks.delete(key)
      })
  )
