import type { App, AppWindow, Channels } from "#desktop-shell"
import { checkSenders, limitChannels } from "../../base/rpc/index.ts"
import { isDesktopAppDocument } from "./app-origin/desktopApp.ts"
import { SMALL_PAGES_ORIGIN } from "./small-windows/serveSmallPages.ts"
import { isSmallPage } from "./small-windows/SmallWindow.ts"

/** Tells which page of the app has sent something, and whether it may. */
export const checkDesktopSenders = (mainWindow: AppWindow) =>
  checkSenders({
    isMainView: (page) => page === mainWindow.page,
    isDesktopAppDocument,
    isDictationOverlayContents: (id) => isSmallPage(id, "dictation"),
    dictationURL: `${SMALL_PAGES_ORIGIN}/dictation.html`
  }).isAuthorizedDesktopIpcSender

/** The channels for the main view alone. */
export function limitToMainView({ channels }: Pick<App, "channels">, window: AppWindow): Channels {
  const isAuthorized = checkDesktopSenders(window)
  return limitChannels(channels, (event) => isAuthorized(event, ["main_view"]))
}
