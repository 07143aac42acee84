import type { App, AppWindow } from "#desktop-shell"
import type { SettingsStore } from "../../../base/settings/index.ts"
import { restoreWindowBounds } from "./restoreWindowBounds.ts"

export interface MainWindowOptions {
  /** Loads without being seen until it is shown. */
  readonly isHidden: boolean
  readonly bridgeScript: string
}

const defaultSize = { width: 1280, height: 840 }

/** Opens the main window as the user left it. */
export function createMainWindow(
  app: App,
  settings: SettingsStore,
  { isHidden, bridgeScript }: MainWindowOptions
): AppWindow {
  const window = app.openWindow({
    bounds: restoreWindowBounds(
      { settings, displays: app.displays },
      "mainWindowBounds",
      defaultSize
    ),
    isHidden,
    title: app.name,
    bridgeScript
  })
  if (settings.getSetting("mainWindowMaximized") === true) window.maximize()
  if (settings.getSetting("mainWindowFullScreen") === true) window.setFullScreen(true)
  return window
}
