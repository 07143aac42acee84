import type { Rectangle } from "#desktop-shell"
import type { SettingsStore } from "../../../base/settings/index.ts"
import type { MainWindowState } from "./MainWindowState.ts"

export type WindowChange =
  | { readonly type: "Moved"; readonly bounds: Rectangle }
  | { readonly type: "Closing"; readonly bounds: Rectangle }
  | { readonly type: "Maximized"; readonly isMaximized: boolean }
  | { readonly type: "EnteredFullScreen"; readonly isFullScreen: boolean }
  | { readonly type: "LeftFullScreen"; readonly isFullScreen: boolean }
  | { readonly type: "Hidden" }

export interface WindowChangeAreas {
  readonly mainWindowState: MainWindowState
  readonly settings: SettingsStore
  readonly persistFullScreen: (isFullScreen: boolean) => void
}

/** Whatever ends the app, the window comes back to where it was at most a second before. */
const BOUNDS_WRITE_DELAY_MS = 250

/** Keeps the record of the main window, and what the next start needs of it. */
export function followWindowChange(change: WindowChange, areas: WindowChangeAreas): void {
  const { mainWindowState, settings, persistFullScreen } = areas
  switch (change.type) {
    case "Moved":
      settings.setSettingDebounced("mainWindowBounds", change.bounds, BOUNDS_WRITE_DELAY_MS)
      break
    case "Closing":
      settings.setSetting("mainWindowBounds", change.bounds)
      break
    case "Maximized":
      settings.setSetting("mainWindowMaximized", change.isMaximized)
      break
    case "EnteredFullScreen":
      persistFullScreen(change.isFullScreen)
      break
    case "LeftFullScreen":
      // While a hide is pending, the window leaves full screen only to be hidden.
      if (!mainWindowState.pendingHide) persistFullScreen(change.isFullScreen)
      break
    case "Hidden":
      settings.flushPendingWrites()
      break
  }
}
