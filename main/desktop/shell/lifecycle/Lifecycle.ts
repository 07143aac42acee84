import { Context, Effect, Layer, type Scope } from "effect"
import type { App, AppWindow } from "#desktop-shell"
import { DesktopApp, listen } from "../../../base/app/index.ts"

/** The moments before the app stops. */
export class Lifecycle extends Context.Service<
  Lifecycle,
  {
    /**
     * Calls back each time the app is about to stop: when it quits, when the system sleeps and when
     * the user logs off. One life can hold several of these moments.
     */
    readonly beforeStop: (callback: () => void) => Effect.Effect<void, never, Scope.Scope>
    readonly quit: Effect.Effect<void>
  }
>()("shell/Lifecycle") {
  static readonly layer = Layer.effect(
    Lifecycle,
    Effect.gen(function* () {
      const app = yield* DesktopApp
      return Lifecycle.of({
        beforeStop: (callback) =>
          Effect.all(
            [
              listen(app, "will-quit", callback),
              listen(app.power, "suspend", callback),
              listenToSessionEnds(app, callback)
            ],
            { discard: true }
          ),
        quit: Effect.sync(() => app.quit())
      })
    })
  )
}

/** Follows the windows of now and those that come. */
function listenToSessionEnds(app: App, callback: () => void) {
  const follow = (window: AppWindow): void => void window.on("session-end", callback)
  return Effect.acquireRelease(
    Effect.sync(() => {
      app.windows.forEach(follow)
      app.on("browser-window-created", follow)
    }),
    () =>
      Effect.sync(() => {
        app.off("browser-window-created", follow)
        for (const window of app.windows) window.off("session-end", callback)
      })
  )
}

/** A lifecycle without a desktop, for runs that have none. */
export function makeInMemoryLifecycle(): Lifecycle["Service"] & {
  readonly stop: () => void
  readonly quits: () => number
} {
  const callbacks = new Set<{ readonly call: () => void }>()
  let quits = 0
  return {
    beforeStop: (call) =>
      Effect.acquireRelease(
        Effect.sync(() => {
          const entry = { call }
          callbacks.add(entry)
          return entry
        }),
        (entry) => Effect.sync(() => callbacks.delete(entry))
      ),
    quit: Effect.sync(() => {
      quits++
    }),
    stop: () => callbacks.forEach(({ call }) => call()),
    quits: () => quits
  }
}
