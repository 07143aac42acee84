import type { AppWindow } from "#desktop-shell"
import { fontSizeStore, normalizeFontSize } from "#shared/desktop/shell/fontSize.ts"
import type { LocalSyncedStoreRuntime } from "#shared/desktop/synced-store/index.ts"

/** Commands that need no page: the main process does them for any window. */
export type WindowCommand =
  | "openSettings"
  | "increaseFontSize"
  | "decreaseFontSize"
  | "resetFontSize"
  | "reload"
  | "forceReload"
  | "closeWindow"

export type WindowCommands = Readonly<Record<WindowCommand, (window: AppWindow) => void>>

export function makeWindowCommands(
  { getLocalSyncedStore }: LocalSyncedStoreRuntime,
  openSettings: () => void
): WindowCommands {
  const fontSize = getLocalSyncedStore(fontSizeStore)
  const changeFontSizeBy = (step: number) => (): void =>
    fontSize.setItem((current) => normalizeFontSize(current + step))
  return {
    openSettings,
    increaseFontSize: changeFontSizeBy(1),
    decreaseFontSize: changeFontSizeBy(-1),
    resetFontSize: () => fontSize.removeItem(),
    // A load that is called off, or fails, is the main view's affair.
    reload: ({ page }) => void page.reload().catch(() => {}),
    forceReload: ({ page }) => void page.reload({ ignoreCache: true }).catch(() => {}),
    closeWindow: (window) => window.close()
  }
}
