import { Cause, Data, Deferred, Effect, Queue, type Scope } from "effect"
import { join } from "node:path"
import type { Helper, HelperError } from "#desktop-shell"
import { build, DesktopApp } from "../../base/app/index.ts"

export interface UtilityProcessJob {
  /** The name of its script, which the build puts beside the main process's own. */
  readonly entry: string
  /** What the process list shows. */
  readonly serviceName: string
  readonly args?: readonly string[]
  /** The one message that the process gets. */
  readonly input: unknown
}

/** The process did not start, did not take its input, or died of its own fault. */
export class UtilityProcessError extends Data.TaggedError("UtilityProcessError")<{
  readonly message: string
  readonly failedAt: "start" | "input" | "work"
  readonly cause: unknown
}> {}

export class UtilityProcessExited extends Data.TaggedError("UtilityProcessExited")<{
  readonly code: number
}> {}

export type UtilityProcessFailure = UtilityProcessError | UtilityProcessExited

/**
 * Runs a job in a process of its own, for as long as the scope is open. Gives what the process says, in
 * its order; the end of the process comes last, as a failure. Whoever has their answer closes the scope.
 */
export const runUtilityProcessJob: (
  job: UtilityProcessJob
) => Effect.Effect<
  Queue.Dequeue<unknown, UtilityProcessFailure>,
  UtilityProcessFailure,
  DesktopApp | Scope.Scope
> = Effect.fnUntraced(function* ({ entry, serviceName, args = [], input }) {
  const app = yield* DesktopApp
  const messages = yield* Queue.unbounded<unknown, UtilityProcessFailure>()
  const started = yield* Deferred.make<void, UtilityProcessFailure>()

  const fail = (failure: UtilityProcessFailure): void => {
    // A process may die before it has started, and nobody reads the messages until then.
    Deferred.doneUnsafe(started, Effect.fail(failure))
    Queue.failCauseUnsafe(messages, Cause.fail(failure))
  }
  const onSpawn = (): void => void Deferred.doneUnsafe(started, Effect.void)
  const onMessage = (message: unknown): void => void Queue.offerUnsafe(messages, message)
  const onExit = (code: number): void => fail(new UtilityProcessExited({ code }))
  const onError = (error: HelperError): void =>
    fail(
      new UtilityProcessError({
        message: `${serviceName} died`,
        failedAt: "work",
        cause: error
      })
    )

  const start = Effect.try({
    try: () =>
      app
        .startHelper(join(build.mainFolder, `${entry}.js`), { name: serviceName, args })
        .on("spawn", onSpawn)
        .on("message", onMessage)
        .on("exit", onExit)
        .on("error", onError),
    catch: (cause) =>
      new UtilityProcessError({
        message: `${serviceName} did not start`,
        failedAt: "start",
        cause
      })
  })
  const stop = (helper: Helper) =>
    Effect.sync(() => {
      // Its end is no failure any more.
      helper
        .off("spawn", onSpawn)
        .off("message", onMessage)
        .off("exit", onExit)
        .off("error", onError)
      helper.kill()
    })
  const helper = yield* Effect.acquireRelease(start, stop)
  yield* Deferred.await(started)
  yield* Effect.try({
    try: () => helper.post(input),
    catch: (cause) =>
      new UtilityProcessError({
        message: `${serviceName} took no input`,
        failedAt: "input",
        cause
      })
  })
  return messages
})
