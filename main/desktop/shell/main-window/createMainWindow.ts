import type { App, AppWindow } from "#desktop-shell"
import type { SettingsStore } from "../../../base/settings/index.ts"
import { restoreWindowBounds } from "./restoreWindowBounds.ts"

export interface MainWindowOptions {
  /** Loads without being seen until it is shown. */
  readonly isHidden: boolean
  /** Whether a tray icon can bring a hidden window back. */
  readonly canHideToTray: boolean
  readonly bridgeScript: string
}

const defaultSize = { width: 1280, height: 840 }

/** Opens the main window as the user left it. */
export function createMainWindow(
  app: App,
  settings: SettingsStore,
  { isHidden, canHideToTray, bridgeScript }: MainWindowOptions
): AppWindow {
  // In a list of windows its user finds it, and a hidden one is in none.
  const isMinimized = isHidden && !canHideToTray && process.platform !== "darwin"
  const window = app.openWindow({
    bounds: restoreWindowBounds(
      { settings, displays: app.displays },
      "mainWindowBounds",
      defaultSize
    ),
    isHidden: isHidden && !isMinimized,
    title: app.name,
    bridgeScript
  })
  if (settings.getSetting("mainWindowMaximized") === true) window.maximize()
  if (settings.getSetting("mainWindowFullScreen") === true) window.setFullScreen(true)
  if (isMinimized) window.minimize()
  return window
}
