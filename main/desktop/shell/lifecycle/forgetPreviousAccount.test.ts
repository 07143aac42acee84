/*
 * Checks that the clears of an account change run in order and get the new identity.
 */
import { expect, it } from "@effect/vitest"
import { Effect } from "effect"
import { makeForgetPreviousAccount } from "./forgetPreviousAccount.ts"

it.effect("runs every clear in order, also after one that fails", () =>
  Effect.gen(function* () {
    const cleared: string[] = []
    // The two in the middle end in a typed failure and in a defect; neither may stop the calendar
    // clear after them.
    yield* makeForgetPreviousAccount<string>([
      (identity) => Effect.sync(() => void cleared.push(`flags for ${identity}`)),
      () => Effect.fail("no"),
      () => Effect.die(new Error("broken")),
      (identity) => Effect.sync(() => void cleared.push(`calendar for ${identity}`))
    ])("Ada")
    expect(cleared).toEqual(["flags for Ada", "calendar for Ada"])
  })
)
