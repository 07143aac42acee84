/*
 * Registers a handler for one channel, limited to the main view. Each request reads the settings
 * of that moment, which may be null.
 */
import { Effect, Layer } from "effect"
import { CoreChannels } from "#shared/desktop/shell/channels.ts"
import { DesktopApp } from "../../base/app/index.ts"
import { limitToMainView, MainWindow } from "../shell/index.ts"
import { ServerSettings } from "./ServerSettings.ts"

/** Answers the main view what the service lets its user do. */
export const setupSettingsIPC = Layer.effectDiscard(
  Effect.gen(function* () {
    const app = yield* DesktopApp
    const { window } = (yield* MainWindow).mainWindowState
    const { get } = yield* ServerSettings
    // Ties the handler to the layer's scope: when that closes, the function that handle() returned
    // takes it away again.
    yield* Effect.acquireRelease(
      Effect.sync(() =>
        limitToMainView(app, window).handle(CoreChannels.GET_SERVER_SETTINGS, () =>
          Effect.runPromise(get)
        )
      ),
      (stop) => Effect.sync(stop)
    )
  })
)
