/*
 * Brings up the desktop app in a fixed order. Log, settings and home server come first, then what
 * the browser session serves and permits, and, once the browser is ready, the main window. After
 * that the layers of all subsystems are built into one runtime, from whose context the guards for
 * quitting, the updates and the second launches are connected. Settings, synced stores and the
 * authenticated service are made once here and handed to whatever needs them.
 */
import { Context, Effect, Layer, ManagedRuntime } from "effect"
import { join } from "node:path"
import type { Preventable } from "#desktop-shell"
import { build, DESKTOP_APP_ORIGIN } from "./base/app/index.ts"
import { SettingsStore } from "./base/settings/index.ts"
import { LocalSyncedStores } from "./base/synced-store/index.ts"
import { effectLogger, openLogFile, printLog } from "./base/telemetry/index.ts"
import { botsOnThisMachine } from "./bots/index.ts"
import {
  answerCodeRequest,
  guardQuitWhileCoding,
  guardSessionEndWhileCoding,
  settleCodeTurn
} from "./coding/code-backend/index.ts"
import {
  followNamedRenderer,
  readNamedRenderer,
  serveCanvasRenderer
} from "./desktop/canvas-renderer/index.ts"
import { introduceToDesktop } from "./desktop/linux-desktop/index.ts"
import { serveLocalFiles } from "./desktop/local-files/index.ts"
import { setupOpenAtLoginIPC } from "./desktop/login-item/index.ts"
import { applicationMenu, trayMenu } from "./desktop/menus/index.ts"
import { readReportingOptions } from "./desktop/reporting/index.ts"
import { serverSettings, ServerSettings } from "./desktop/server-settings/index.ts"
import {
  applyFontSizeToDesktopPages,
  applyTheme,
  canHideToTray,
  createMainWindow,
  followQuit,
  followSessionEnd,
  getURLFromArgv,
  guardAppOriginAPIRequests,
  isRevealedAtStart,
  noteVersion,
  preloadWindows,
  readMainViewBridge,
  SecondLaunches,
  serveAppOrigin,
  serveSmallPages,
  setupLegacyIPC,
  shellServices,
  SMALL_PAGES_ORIGIN,
  type Launch
} from "./desktop/shell/index.ts"
import { shortcutServices } from "./desktop/shortcuts/index.ts"
import { initializeUpdates } from "./desktop/updates/index.ts"
import { followServer } from "./followServer.ts"
import { Recorder } from "./recording/recorder/index.ts"
import { codingWithModules, serveModules } from "./serveModules.ts"
import { servePages } from "./servePages.ts"
import {
  handleAuthCallback,
  hasAuthSession,
  installAuthenticatedTransport,
  settleFeatureFlagOverrides,
  settleHomeServer
} from "./service/account/index.ts"
import { Diagnostics } from "./work/diagnostics/index.ts"
import { LoginShell } from "./work/login-shell/index.ts"

/** Builds the app around a browser that is starting. */
export async function desktopMain(launch: Launch): Promise<void> {
  const { app, startSettings, isReady } = launch
  const { devServerURL } = startSettings
  openLogFile(app.paths.logs)
  if (devServerURL) printLog()
  const settings = new SettingsStore(join(app.paths.userData, "settings.json"))
  noteVersion(settings, app.version)
  // Awaited before the transport is installed; servePages gets the settled value further down.
  const homeServer = await settleHomeServer({
    folder: app.paths.userData,
    settings,
    secrets: app.secrets,
    isDevInstance: launch.isDevInstance
  })

  // A packaged app passes false. The result goes both to the window's bridge and to servePages, so
  // the two work from the same overrides.
  const featureFlagOverrides = settleFeatureFlagOverrides(!app.isPackaged)
  // This one service is shared by the app origin, the legacy IPC, the bots, coding and the pages.
  const service = installAuthenticatedTransport(app.session)
  guardAppOriginAPIRequests(app.session)
  const pageFiles = { pagesFolder: build.pagesFolder, devServerURL }
  serveAppOrigin(app.session, service, {
    ...pageFiles,
    answerCode: answerCodeRequest,
    // A function rather than a value, so the setting is read when it is asked for and not fixed at
    // the start.
    readRendererOrigin: () => readNamedRenderer(settings)
  })
  const canvasRendererUrls = serveCanvasRenderer(app.session, build.canvasRendererFolder)
  // Without the right to write to the clipboard, pages can copy only plain text.
  void app.session.permit(DESKTOP_APP_ORIGIN, ["clipboard", "microphone"])
  serveSmallPages(app.session, build.smallPagesFolder)
  // Not awaited: start-up goes on while the permission is being given.
  void app.session.permit(SMALL_PAGES_ORIGIN, ["microphone", "display-capture"])
  serveLocalFiles(app.session)
  const syncedStores = new LocalSyncedStores(
    new SettingsStore(join(app.paths.userData, "synced-store.json"))
  )
  // Font size and theme are connected before the window is made further down.
  applyFontSizeToDesktopPages(app, syncedStores)
  applyTheme(app, syncedStores)
  // The steps above can run while the browser is still starting. The window must wait for it.
  await isReady

  const initialProtocolURL = getURLFromArgv(process.argv)
  const start = { startSettings, settings, initialProtocolURL }
  // Asking the desktop takes a while, and most starts show their window whatever it says.
  const canHide =
    !isRevealedAtStart({ ...start, canHideToTray: true }) && (await canHideToTray(app, settings))
  // The first question above assumed that hiding is possible. If the window is to be shown even
  // then, the desktop isn't asked and canHide is false. Otherwise the real answer decides here: a
  // start meant to be hidden is judged again with canHideToTray false when the desktop has no
  // place to hide it.
  const revealOnInitialLoad = isRevealedAtStart({ ...start, canHideToTray: canHide })
  // isHidden and the revealOnInitialLoad given to preloadWindows come from the same decision, so
  // window and preloading can't disagree.
  const window = createMainWindow(app, settings, {
    isHidden: !revealOnInitialLoad,
    canHideToTray: canHide,
    bridgeScript: readMainViewBridge(app, { featureFlagOverrides, canvasRendererUrls })
  })
  setupLegacyIPC({ app, window, syncedStores, service })

  // Every subsystem's services join here, each layer after those that it needs.
  const services = preloadWindows({ initialProtocolURL, revealOnInitialLoad }).pipe(
    Layer.provideMerge(followServer(app, window)),
    Layer.provideMerge(botsOnThisMachine(service)),
    Layer.provideMerge(codingWithModules({ app, service, syncedStores })),
    Layer.provideMerge(
      Layer.mergeAll(
        menus(syncedStores),
        setupOpenAtLoginIPC,
        serverSettings,
        followNamedRenderer(settings)
      )
    ),
    Layer.provideMerge(
      servePages({
        app,
        service,
        homeServer,
        pageFiles,
        featureFlagOverrides,
        syncedStores,
        reporting: readReportingOptions(startSettings)
      })
    ),
    Layer.provideMerge(Diagnostics.layer),
    Layer.provideMerge(ServerSettings.layer),
    Layer.provideMerge(serveModules({ app, syncedStores })),
    Layer.provideMerge(LoginShell.layer(app)),
    Layer.provideMerge(introduceToDesktop),
    Layer.provideMerge(
      shortcutServices({ isDictationAvailable: () => true, isRecordingAvailable: () => true })
    ),
    Layer.provideMerge(
      shellServices({
        app,
        settings,
        window,
        syncedStores,
        hasAuthSession,
        handleAuthCallback
      })
    ),
    Layer.provideMerge(effectLogger)
  )
  // Layer.provideMerge gives the services of its argument to the layers above it and keeps them in
  // the result. A new layer must therefore stand above those that it needs, and the merged result
  // is why Recorder and SecondLaunches can be taken from the context.
  const runtime = ManagedRuntime.make(services)
  // The runtime builds its layers when first asked, which is here. If one fails, this rejects and
  // nothing below is connected.
  const context = await runtime.context()
  // A function, because there may be a recorder at one event and none at the next.
  const { current: getRecorder } = Context.get(context, Recorder)
  const guardQuitWhileRecording = (event: Preventable) =>
    getRecorder()?.endGuard.handleQuitWhileRecording(event)
  // Without a recorder the answer is false rather than undefined. settleCodeTurn goes along so
  // that the recorder's guard has it at hand.
  const guardSessionEndWhileRecording = (event: Preventable) =>
    getRecorder()?.endGuard.handleSessionEndWhileRecording(event, settleCodeTurn) ?? false
  followQuit({ app, settings, runtime, guards: [guardQuitWhileCoding, guardQuitWhileRecording] })
  // The order differs from the one at quitting: here recording comes before coding.
  followSessionEnd(window, [guardSessionEndWhileRecording, guardSessionEndWhileCoding])
  // Not awaited, so second launches are followed without waiting for the updates.
  void initializeUpdates(runtime)
  // Comes after the context is built, since SecondLaunches is one of its services.
  launch.followSecondLaunches(Context.get(context, SecondLaunches).follow)
}

/**
 * Both menus need the item from Diagnostics, which exists only once that service does.
 * Layer.unwrap makes a layer of the effect that waits for it, so Diagnostics.layer has to stand
 * further down in the pipe.
 */
const menus = (syncedStores: LocalSyncedStores) =>
  Layer.unwrap(
    Effect.map(Diagnostics, ({ zipLogsItem, isExporting }) =>
      Layer.merge(applicationMenu(syncedStores, zipLogsItem), trayMenu(zipLogsItem, isExporting))
    )
  )
