/*
 * Builds the open-at-login service as a layer and answers two channels with it, one to read the
 * choice and one to change it. In a packaged run it also carries the system's state into the
 * store, and later the stored choice back to the system. Closing the layer's scope removes the
 * handlers.
 */
import { Effect, Layer } from "effect"
import { CoreChannels } from "#shared/desktop/shell/channels.ts"
import { DesktopApp, listen } from "../../base/app/index.ts"
import { Settings } from "../../base/settings/index.ts"
import { finishOnboarding, isOnboarded } from "../../service/account/index.ts"
import { defaultLinuxDesktopEntryOptions } from "../linux-desktop/index.ts"
import { limitToMainView, MainWindow } from "../shell/index.ts"
import { makeOpenAtLogin, OpenAtLogin } from "./OpenAtLogin.ts"

/** Answers the main view's switch, and keeps the system at what was chosen. */
export const setupOpenAtLoginIPC = Layer.effect(
  OpenAtLogin,
  Effect.gen(function* () {
    const app = yield* DesktopApp
    const settings = yield* Settings
    const { window } = (yield* MainWindow).mainWindowState
    const openAtLogin = makeOpenAtLogin({
      install: defaultLinuxDesktopEntryOptions(app),
      settings,
      loginItem: app.loginItem,
      // Passed as a function, so the answer is asked for at each use and may change while the app
      // runs.
      isOnboarded: () => isOnboarded(settings)
    })
    const channels = limitToMainView(app, window)
    yield* Effect.acquireRelease(
      Effect.sync(() => [
        channels.handle(CoreChannels.GET_OPEN_AT_LOGIN, openAtLogin.getOpenAtLogin),
        channels.handle(CoreChannels.SET_OPEN_AT_LOGIN, (_event, enabled) =>
          openAtLogin.setOpenAtLogin(enabled)
        )
      ]),
      (stops) => Effect.sync(() => stops.forEach((stop) => stop()))
    )
    // A developer's run leaves the entry of the installed app alone.
    if (app.isPackaged) {
      // Has to come before the sync below. If the store says on and the system says off, this
      // stores off; a sync that ran first would switch the system on again.
      openAtLogin.adoptOpenAtLoginFromSystemSettings()
      yield* listen(
        app.updater,
        "app-image-renamed",
        openAtLogin.followAppImageRenameForOpenAtLogin
      )
      // Forked into the layer's scope, so building the layer does not wait for onboarding. The
      // sync runs once that effect has succeeded.
      yield* finishOnboarding(settings).pipe(
        Effect.andThen(Effect.sync(openAtLogin.syncOpenAtLoginFromStore)),
        Effect.forkScoped
      )
    }
    return openAtLogin
  })
)
