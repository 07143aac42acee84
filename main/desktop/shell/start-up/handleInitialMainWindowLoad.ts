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
  readonly handleURL: (url: string) => void
}

/** Shows the main window with its first page, unless it is to stay out of sight. */
export function handleInitialMainWindowLoad(
  { mainWindow, initialProtocolURL, revealOnInitialLoad }: InitialLoad,
  { markWindowShown, handleURL }: InitialLoadAreas
): void {
  if (mainWindow.isDestroyed()) return
  // Another start may have asked for a window that was to stay hidden.
  if (revealOnInitialLoad || mainWindow.isVisible()) {
    if (!mainWindow.isVisible()) mainWindow.show()
    markWindowShown()
  }
  mainWindow.setTitle("Oska")
  if (initialProtocolURL === null) return
  logger.debug("Processing initial protocol URL")
  handleURL(initialProtocolURL)
}
