import { readFileSync } from "node:fs"
import { enableCompileCache } from "node:module"
import { basename, join } from "node:path"
import { findPaths, ShellApp, type App } from "#desktop-shell"
import { build, readAppIcon, DESKTOP_APP_DOMAIN } from "../../../base/app/index.ts"
import {
  findServiceHost,
  materializeDevInstanceProfile,
  resolveDevInstanceProfile
} from "../../../service/account/index.ts"
import { registerWendleScheme } from "../app-origin/registerWendleScheme.ts"
import { acquireSingleInstanceLock } from "../launches/acquireSingleInstanceLock.ts"
import {
  collectSecondLaunches,
  type FollowSecondLaunches
} from "../launches/collectSecondLaunches.ts"
import { appState } from "../lifecycle/AppState.ts"
import { getDesktopUserAgentSuffix } from "./getDesktopUserAgentSuffix.ts"
import { nativeLook } from "./nativeLook.ts"
import { readStartSettings, type StartSettings } from "./readStartSettings.ts"
import { setupChromeDevToolsProtocol } from "./setupChromeDevToolsProtocol.ts"
import { folderTexts, menuTexts } from "./shellTexts.ts"

const USER_DATA_DIR_NAME = "wendle-desktop"

/** A start under way: the browser comes up while the rest of the app loads. */
export interface Launch {
  readonly app: App
  readonly startSettings: StartSettings
  /** Whether it has taken over the user data of another development instance. */
  readonly isDevInstance: boolean
  readonly followSecondLaunches: FollowSecondLaunches
  /** Settles when windows can be shown; fails with a `ShellError` when they cannot. */
  readonly isReady: Promise<void>
}

/** Null when the app runs already; that instance then has this launch. */
export async function beginLaunch(): Promise<Launch | null> {
  const startSettings = readStartSettings(process.argv, process.env)
  const devInstance = resolveDevInstanceProfile({
    isDevelopment: startSettings.devServerURL !== null,
    env: process.env,
    sourceDir: findPaths(USER_DATA_DIR_NAME).userData
  })
  const isPackaged = startSettings.devServerURL === null
  const app = new ShellApp({
    name: "Oska",
    version: build.version,
    isPackaged,
    userAgentSuffix: getDesktopUserAgentSuffix({ isPackaged }),
    domain: DESKTOP_APP_DOMAIN,
    userDataDirName: devInstance ? basename(devInstance.instanceDir) : USER_DATA_DIR_NAME,
    privateHosts: findServiceHost(process.env),
    isHeadless: startSettings.isHeadless,
    style: nativeLook,
    boxStyle: () => readFileSync(build.messageBoxStyle, "utf8"),
    boxIcon: readAppIcon,
    menuTexts,
    folderTexts
  })
  registerWendleScheme(app)
  setupChromeDevToolsProtocol(app, startSettings)
  const followSecondLaunches = collectSecondLaunches(app)
  // From now on, since a start that a quit interrupts has not failed.
  app.once("will-quit", () => appState.setQuitting())
  appState.setGotTheLock(await acquireSingleInstanceLock(app))
  if (!appState.gotTheLock()) return null
  if (devInstance) materializeDevInstanceProfile(devInstance)
  if (app.isPackaged) enableCompileCache(join(app.paths.userData, "compile-cache"))
  const isReady = app.start()
  // Whoever waits for it comes later than an early failure.
  isReady.catch(() => {})
  return {
    app,
    startSettings,
    isDevInstance: devInstance !== null,
    followSecondLaunches,
    isReady
  }
}
