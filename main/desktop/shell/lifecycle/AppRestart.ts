import { Context, Effect, FiberHandle, Layer, Option } from "effect"
import { DesktopApp, listen } from "../../../base/app/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { argumentsToKeep } from "../start-up/readStartSettings.ts"

const logger = getLogger("lifecycle")

/** Long enough to answer what is asked before a quit, and short enough to be forgotten after it. */
const PENDING_RESTART_TTL = "60 seconds"

export class AppRestart extends Context.Service<
  AppRestart,
  {
    /** Quits as any quit does, questions included; then the app starts again. */
    readonly restartApp: Effect.Effect<void>
    /** For a quit that the user called off: a later one is no restart. */
    readonly cancelPendingRestart: Effect.Effect<void>
  }
>()("shell/AppRestart") {
  static readonly layer = Layer.effect(
    AppRestart,
    Effect.gen(function* () {
      const app = yield* DesktopApp
      // A restart is pending while its expiry runs.
      const expiry = yield* FiberHandle.make()
      yield* listen(app, "will-quit", () => {
        const isPending = Option.isSome(FiberHandle.getUnsafe(expiry))
        if (isPending) app.relaunch(argumentsToKeep(process.argv))
      })
      return AppRestart.of({
        restartApp: Effect.gen(function* () {
          logger.info("Restarting app")
          yield* FiberHandle.run(expiry, Effect.sleep(PENDING_RESTART_TTL))
          app.quit()
        }),
        cancelPendingRestart: FiberHandle.clear(expiry)
      })
    })
  )
}
