import type { Page } from "#desktop-shell"
import { isDesktopAppDocument } from "../app-origin/desktopApp.ts"
import type { MainWindowState } from "../main-window/MainWindowState.ts"

/** Whether it is the main window's page, and shows a document of the app. */
export function isBundledAppPage(
  webContents: Pick<Page, "id" | "getURL" | "isDestroyed"> | null,
  mainWindowState: Pick<MainWindowState, "getWebContents">
): boolean {
  if (!webContents || webContents.isDestroyed()) return false
  return (
    mainWindowState.getWebContents()?.id === webContents.id &&
    isDesktopAppDocument(webContents.getURL())
  )
}
