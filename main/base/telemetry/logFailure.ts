import { Cause, Effect } from "effect"
import type { Logger } from "./logger.ts"

/** Logs whatever ends an effect early; who called it goes on. */
export const logFailure = (logger: Logger, message: string) =>
  Effect.catchCause((cause: Cause.Cause<unknown>) =>
    Effect.sync(() => logger.error(message, { error: Cause.squash(cause) }))
  )
