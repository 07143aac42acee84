import type { AppWindow } from "#desktop-shell"
import { getLogger } from "../../../base/telemetry/index.ts"

const logger = getLogger("start-up")

export interface InitialLoad {
  readonly mainWindow: AppWindow
  /** The link that the app was started with. */
  readonly initialProtocolURL: string | null
  readonly revealOnInitialLoad: boolean
}

export interface InitialLoadAreas {
  readonly markWindowShown: () => void
  /** Whether a tray icon can bring a hidden window back. */
  readonly canHideToTray: boolean
  readonly handleURL: (url: string) => void
}

/** Shows the main window with its first page, or puts it where the user finds it. */
export function handleInitialMainWindowLoad(
  { mainWindow, initialProtocolURL, revealOnInitialLoad }: InitialLoad,
  { markWindowShown, canHideToTray, handleURL }: InitialLoadAreas
): void {
  if (mainWindow.isDestroyed()) return
  // Another start may have asked for a window that was to stay hidden.
  if (revealOnInitialLoad || mainWindow.isVisible()) {
    if (!mainWindow.isVisible()) mainWindow.show()
    markWindowShown()
  } else if (!canHideToTray && process.platform !== "darwin") {
    mainWindow.minimize()
  }
  mainWindow.setTitle("Oska")
  if (initialProtocolURL === null) return
  logger.debug("Processing initial protocol URL")
  handleURL(initialProtocolURL)
}
