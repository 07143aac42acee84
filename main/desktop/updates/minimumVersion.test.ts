/*
 * Checks the comparison of versions, and that the minimum is asked for again both after a failure
 * and after a success. The service is a mock that hands out prepared answers, and a test clock
 * stands in for real waiting.
 */
import { Effect, Layer, Option, Stream } from "effect"
import { TestClock } from "effect/testing"
import { expect, it } from "vitest"
import { ServiceClient } from "../../service/account/index.ts"
import { isBelowMinimum } from "./isBelowMinimum.ts"
import { MinimumVersion } from "./MinimumVersion.ts"

// Parts compare as numbers, so 9 is below 10 in the first row; the beta suffix is dropped, which
// makes that row equal.
it.each([
  { app: "1.9.9", minimum: "1.10.0", isBelow: true },
  { app: "2.0.0", minimum: "1.10.0", isBelow: false },
  { app: "1.10.0-beta.2", minimum: "1.10.0", isBelow: false },
  { app: "1.2.3", minimum: "next", isBelow: false }
])("$app below $minimum: $isBelow", ({ app, minimum, isBelow }) => {
  expect(isBelowMinimum(app, minimum)).toBe(isBelow)
})

it("asks again after a failure, and later whether another version is needed", async () => {
  // The null turns into a failed query, so the first minute has to cover a retry.
  const answers = [null, "1.0.0", "1.1.0"]
  const service = Layer.mock(ServiceClient, {
    query: (() =>
      Effect.suspend(() => {
        const minimumVersion = answers.shift()
        return minimumVersion
          ? Effect.succeed({ oidc: null, minimumVersion })
          : Effect.fail(new Error("No answer"))
      })) as never
  })
  const now = Effect.flatMap(MinimumVersion, ({ changes }) => Stream.runHead(changes))
  // Both reads share one layer and one clock, so the second sees the state that the first left
  // behind.
  const states = await Effect.gen(function* () {
    yield* TestClock.adjust("1 minute")
    const before = yield* now
    yield* TestClock.adjust("1 hour")
    return [before, yield* now].map((state) => Option.getOrUndefined(state))
  }).pipe(
    Effect.provide(MinimumVersion.layer.pipe(Layer.provide(service))),
    Effect.provide(TestClock.layer()),
    Effect.runPromise
  )
  expect(states).toEqual(["1.0.0", "1.1.0"])
})
