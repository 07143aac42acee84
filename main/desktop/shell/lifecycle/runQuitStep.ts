import { Cause, Effect, Exit, type ManagedRuntime } from "effect"
import type { captureEvent, Logger } from "../../../base/telemetry/index.ts"

/**
 * Runs one step of the clean-up at quit, at once: nothing waits for it. A step that cannot finish
 * at once goes on while the process ends, and is reported.
 */
export function runQuitStep<Services>(
  runtime: ManagedRuntime.ManagedRuntime<Services, unknown> | null,
  step: string,
  effect: Effect.Effect<unknown, unknown, Services>,
  areas: { readonly logger: Logger; readonly captureEvent: typeof captureEvent }
): void {
  const services = runtime?.cachedContext
  if (!services) {
    areas.logger.info("Quit cleanup step skipped: the runtime is not ready", { step })
    return
  }
  const exit = Effect.runSyncExitWith(services)(effect)
  if (Exit.isSuccess(exit)) return
  const error = Cause.squash(exit.cause)
  if (!Cause.isAsyncFiberError(error)) throw error
  const message = "Quit cleanup step finishes after the quit goes on"
  areas.logger.warn(message, { step })
  areas.captureEvent(message, { level: "warning", tags: { quit_step: step } })
}
