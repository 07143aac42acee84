/*
 * Checks the life of a job from its start to the end of its process. Most tests run real processes
 * from the fixture scripts, which is why they are live; the last one uses a bare emitter to
 * produce events that a script cannot time. The start function reaches the job through the app
 * service, so a test can wrap or replace it.
 */
import { it } from "@effect/vitest"
import { Effect, Exit, Queue } from "effect"
import { basename, join } from "node:path"
import { expect } from "vitest"
import type { App, Helper } from "#desktop-shell"
import { Emitter } from "../../../desktop-shell/Emitter.ts"
import { startHelper } from "../../../desktop-shell/helpers/startHelper.ts"
import type { HelperEvents } from "../../../desktop-shell/interface/System.ts"
import { DesktopApp } from "../../base/app/index.ts"
import { runUtilityProcessJob } from "./runUtilityProcessJob.ts"

/** Runs the scripts of the fixtures in place of built ones. */
const fixtures: App["startHelper"] = (script, options) =>
  startHelper(join(import.meta.dirname, "fixtures", `${basename(script, ".js")}.ts`), options)

/**
 * The cast hides that the app has nothing but `startHelper` here. A job that used more of it would
 * break these tests.
 */
const run = (input: unknown, entry = "count", start = fixtures) =>
  runUtilityProcessJob({ entry, serviceName: "count", input }).pipe(
    Effect.provideService(DesktopApp, { startHelper: start } as App)
  )

it.live("gives all that the process says, and then its end", () =>
  Effect.gen(function* () {
    const messages = yield* run(2)
    expect([yield* Queue.take(messages), yield* Queue.take(messages)]).toEqual([1, 2])
    // Even an end with code 0 arrives as a failure, behind the messages that were queued before
    // it.
    expect(yield* Effect.flip(Queue.take(messages))).toMatchObject({
      _tag: "UtilityProcessExited",
      code: 0
    })
  })
)

it.live("ends the process with the scope, and takes that for no failure", () =>
  Effect.gen(function* () {
    let ended: Promise<number> | undefined
    // Adds an exit listener of the test's own. The job takes off just its own listeners when it
    // stops, so this one still hears the end.
    const start: App["startHelper"] = (script, options) => {
      const helper = fixtures(script, options)
      ended = new Promise((resolve) => void helper.on("exit", resolve))
      return helper
    }
    // One answer is taken inside the scope, so the process has surely been at work before the
    // scope closes and kills it.
    const messages = yield* Effect.scoped(
      Effect.tap(run(1, "count", start), (answers) => Queue.take(answers))
    )
    // Without this wait, the queue would be checked before the exit could have put a failure in
    // it.
    yield* Effect.promise(() => ended!)
    expect(yield* Queue.size(messages)).toBe(0)
    expect(yield* Queue.poll(messages)).toMatchObject({ _tag: "None" })
  })
)

it.live("fails when the script dies at once, or the input cannot be sent", () =>
  Effect.gen(function* () {
    // The script may die while the job still waits for its start or only afterwards, so failures
    // of both the job and the queue are accepted.
    const death = yield* Effect.flip(Effect.flatMap(run(1, "broken"), Queue.take))
    expect(death).toMatchObject({ _tag: "UtilityProcessError" })
    // A function cannot be cloned into a message, so posting it throws.
    expect(yield* Effect.flip(run(() => {}))).toMatchObject({ message: "count took no input" })
  })
)

it.live.each([
  {
    event: "error" as const,
    value: { type: "ENOMEM", location: null },
    tag: "UtilityProcessError"
  },
  { event: "exit" as const, value: 1, tag: "UtilityProcessExited" }
])("fails when the process dies before it has started: $event", ({ event, value, tag }) =>
  Effect.gen(function* () {
    const helper = Object.assign(new Emitter<HelperEvents>(), {
      pid: undefined,
      post: () => {},
      kill: () => false
    })
    // Emitted a turn later, once the job has its listeners on. No "spawn" comes before it, so only
    // this event can end the wait for the start.
    setImmediate(() => helper.emit(event, value as never))
    const ending = yield* Effect.exit(run(1, "count", () => helper as Helper))
    expect(Exit.isFailure(ending) && JSON.stringify(ending)).toContain(tag)
  })
)
