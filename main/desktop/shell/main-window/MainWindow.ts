import { Context, Effect, FiberHandle, FiberSet, Layer } from "effect"
import type { AppWindow } from "#desktop-shell"
import { WindowControlChannels } from "#shared/desktop/shell/channels.ts"
import { DesktopApp, listen } from "../../../base/app/index.ts"
import { Settings } from "../../../base/settings/index.ts"
import { getLogger, logFailure } from "../../../base/telemetry/index.ts"
import { appState } from "../lifecycle/AppState.ts"
import { isTrayIconEnabled } from "../tray/trayHost.ts"
import { chooseClosing } from "./chooseClosing.ts"
import { followWindowChange, type WindowChange } from "./followWindowChange.ts"
import { leaveFullScreen } from "./leaveFullScreen.ts"
import { MainWindowState } from "./MainWindowState.ts"

const logger = getLogger("main-window")

/** The focus goes from one window of the app to another by way of none. */
const FOCUS_SETTLE = "50 millis"

/**
 * By then a page knows whether it fills the screen itself. A presentation or a film does so only while somebody
 * watches it: after a kill the window comes back as it was before.
 */
const FULL_SCREEN_SETTLE = "500 millis"

/** The one long-lived window. It lives until the app quits; until then, closing puts it away. */
export class MainWindow extends Context.Service<
  MainWindow,
  {
    readonly mainWindowState: MainWindowState
    /** True when the hide had to wait for the end of full screen. */
    readonly hideMainWindow: Effect.Effect<boolean>
    readonly closeMainWindow: Effect.Effect<void>
    /** Shows the window, from any state. False when it is gone. */
    readonly revealMainView: Effect.Effect<boolean>
    /** Shows the window on the workspace that the user is on. False when it is gone. */
    readonly revealMainWindowAcrossSpaces: Effect.Effect<boolean>
  }
>()("shell/MainWindow") {
  static readonly layer = (window: AppWindow) =>
    Layer.effect(
      MainWindow,
      Effect.gen(function* () {
        const app = yield* DesktopApp
        const settings = yield* Settings
        const mainWindowState = new MainWindowState(window)

        const hideMainWindow = Effect.gen(function* () {
          if (window.isDestroyed()) return false
          if (process.platform !== "darwin" && !isTrayIconEnabled(settings)) {
            window.minimize()
            return false
          }
          if (!window.isFullScreen()) {
            window.hide()
            return false
          }
          mainWindowState.beginPendingHide()
          yield* leaveFullScreen(window, { waitForShow: process.platform === "darwin" })
          if (mainWindowState.pendingHide && !window.isDestroyed()) window.hide()
          return true
        }).pipe(Effect.ensuring(Effect.sync(() => mainWindowState.cancelPendingHide())))

        const closeMainWindow = Effect.gen(function* () {
          const closing = chooseClosing({
            platform: process.platform,
            isTrayIconEnabled: isTrayIconEnabled(settings),
            trayHost: yield* Effect.promise(() => app.findTrayHost()),
            isRecording: appState.isRecording()
          })
          if (window.isDestroyed()) return
          if (closing === "quit") app.quit()
          else if (closing === "minimize") window.minimize()
          else yield* hideMainWindow
        })

        const reveal = (how: "show" | "revealAcrossSpaces") =>
          Effect.sync(() => {
            const mainWindow = mainWindowState.getMainWindow()
            if (!mainWindow) return false
            mainWindowState.cancelPendingHide()
            mainWindow[how]()
            return true
          })

        yield* followWindow(window, mainWindowState, closeMainWindow)
        yield* reportFocus(mainWindowState)
        return MainWindow.of({
          mainWindowState,
          hideMainWindow,
          closeMainWindow,
          revealMainView: reveal("show"),
          revealMainWindowAcrossSpaces: reveal("revealAcrossSpaces")
        })
      })
    )
}

const followWindow = Effect.fnUntraced(function* (
  window: AppWindow,
  mainWindowState: MainWindowState,
  closeMainWindow: Effect.Effect<void>
) {
  const app = yield* DesktopApp
  const settings = yield* Settings
  const run = yield* FiberSet.makeRuntime()
  const areas = {
    mainWindowState,
    settings,
    persistFullScreen: (isFullScreen: boolean) =>
      settings.setSetting("mainWindowFullScreen", isFullScreen)
  }
  const follow = (change: WindowChange) => (): void => followWindowChange(change, areas)
  const tellFullScreen = (): void =>
    window.page.mainFrame?.post(WindowControlChannels.FULL_SCREEN_CHANGED, window.isFullScreen())
  const keepEnteredFullScreen = Effect.gen(function* () {
    yield* Effect.sleep(FULL_SCREEN_SETTLE)
    const isFilledByPage = yield* Effect.tryPromise(() =>
      window.page.evaluate("document.fullscreenElement !== null", { timeoutMs: 1000 })
    ).pipe(Effect.orElseSucceed(() => false))
    if (isFilledByPage === true || window.isDestroyed()) return
    followWindowChange({ type: "EnteredFullScreen", isFullScreen: window.isFullScreen() }, areas)
  })

  yield* listen(window, "moved", () =>
    followWindowChange({ type: "Moved", bounds: window.getNormalBounds() }, areas)
  )
  yield* listen(window, "maximize", follow({ type: "Maximized", isMaximized: true }))
  yield* listen(window, "unmaximize", follow({ type: "Maximized", isMaximized: false }))
  yield* listen(window, "enter-full-screen", () => {
    tellFullScreen()
    run(keepEnteredFullScreen)
  })
  yield* listen(window, "leave-full-screen", () => {
    tellFullScreen()
    followWindowChange({ type: "LeftFullScreen", isFullScreen: window.isFullScreen() }, areas)
  })
  yield* listen(window, "hide", follow({ type: "Hidden" }))
  yield* listen(window, "close", (event) => {
    logger.debug("Window closing")
    followWindowChange({ type: "Closing", bounds: window.getNormalBounds() }, areas)
    if (appState.isQuitting()) return
    logger.debug("Window closing prevented because user is not quitting")
    event.preventDefault()
    run(closeMainWindow.pipe(logFailure(logger, "Failed to close the main window")))
  })
  // Without its window the app could not be reached any more, nor ended.
  yield* listen(window, "closed", () => {
    if (!appState.isQuitting()) app.quit()
  })
})

/** Tells the page whether the main window has the focus, once it is clear. */
const reportFocus = Effect.fnUntraced(function* (mainWindowState: MainWindowState) {
  const app = yield* DesktopApp
  const report = Effect.sync(() => {
    const frame = mainWindowState.getWebContents()?.mainFrame
    frame?.post(WindowControlChannels.WINDOW_FOCUS_CHANGED, mainWindowState.isFocused())
  })
  const settle = yield* FiberHandle.makeRuntime<never>()
  const settleFocus = (): void => void settle(Effect.andThen(Effect.sleep(FOCUS_SETTLE), report))
  yield* listen(app, "browser-window-focus", settleFocus)
  yield* listen(app, "browser-window-blur", settleFocus)
})
