import { Effect } from "effect"
import { getLogger, logFailure } from "../../../base/telemetry/index.ts"

const logger = getLogger("lifecycle")

/** Clears what one part of the app keeps of an account; it gets the identity of the new one. */
export type AccountClear<Identity> = (identity: Identity) => Effect.Effect<void, unknown>

/**
 * Runs when another account signs in. The clears run in their order, one after the other, and one
 * that fails keeps no other from running: none may show the new account what was the old one's.
 */
export const makeForgetPreviousAccount = <Identity>(clears: readonly AccountClear<Identity>[]) =>
  Effect.fn("forgetPreviousAccount")(function* (identity: Identity) {
    for (const clear of clears) {
      yield* clear(identity).pipe(logFailure(logger, "Account change cleanup failed"))
    }
  })
