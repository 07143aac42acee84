/*
 * Takes quit steps through their four outcomes: skipped, done at once, still going on, and failed.
 */
import { Effect, Layer, ManagedRuntime } from "effect"
import { expect, it } from "vitest"
import { captureEvent, getLogger } from "../../../base/telemetry/index.ts"
import { runQuitStep } from "./runQuitStep.ts"

const areas = { logger: getLogger("test"), captureEvent }

it("runs a step at once, reports one that has to wait and skips it without a runtime", async () => {
  const done: string[] = []
  const events: unknown[] = []
  const runtime = ManagedRuntime.make(Layer.empty)
  const step = (name: string, effect: Effect.Effect<unknown, unknown>) =>
    runQuitStep(
      runtime,
      name,
      Effect.andThen(
        effect,
        Effect.sync(() => done.push(name))
      ),
      {
        ...areas,
        captureEvent: (message, { tags }) => void events.push([message, tags])
      }
    )
  // The runtime builds its context only when asked, so there is none yet and the step is skipped.
  step("too early", Effect.void)
  await runtime.context()
  step("quick", Effect.void)
  expect(done).toEqual(["quick"])
  // A sleep cannot end in a synchronous run, so the step is reported and the call returns.
  step("slow", Effect.sleep(1))
  expect(events).toEqual([
    ["Quit cleanup step finishes after the quit goes on", { quit_step: "slow" }]
  ])
  // An ordinary failure is not reported as slow but thrown to the caller.
  expect(() => step("failing", Effect.fail(new Error("no")))).toThrow("no")
})
