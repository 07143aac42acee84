import type { AppWindow, View } from "#desktop-shell"
import { fontSizeStore, normalizeFontSize } from "#shared/desktop/shell/fontSize.ts"
import type { LocalSyncedStoreRuntime } from "#shared/desktop/synced-store/index.ts"
import { zoomView } from "../native-views/index.ts"

/** Commands that need no page: the main process does them for any window. */
export type WindowCommand =
  | "openSettings"
  | "increaseFontSize"
  | "decreaseFontSize"
  | "resetFontSize"
  | "reload"
  | "forceReload"
  | "closeWindow"

/** Gets the view that has the focus, if one has it. */
type RunWindowCommand = (window: AppWindow, view?: View | null) => void
export type WindowCommands = Readonly<Record<WindowCommand, RunWindowCommand>>

export function makeWindowCommands(
  { getLocalSyncedStore }: LocalSyncedStoreRuntime,
  openSettings: () => void
): WindowCommands {
  const fontSize = getLocalSyncedStore(fontSizeStore)
  const changeFontSizeBy = (step: number) => (): void =>
    fontSize.setItem((current) => normalizeFontSize(current + step))
  return {
    openSettings,
    increaseFontSize: resize(1, changeFontSizeBy(1)),
    decreaseFontSize: resize(-1, changeFontSizeBy(-1)),
    resetFontSize: resize(0, () => fontSize.removeItem()),
    // A load that is called off, or fails, is the main view's affair.
    reload: ({ page }) => void page.reload().catch(() => {}),
    forceReload: ({ page }) => void page.reload({ ignoreCache: true }).catch(() => {}),
    closeWindow: (window) => window.close()
  }
}

/** Whoever reads a page in a view means that page. */
const resize =
  (steps: number, resizeApp: () => void): RunWindowCommand =>
  (_window, view = null) => {
    if (!zoomView(view, steps)) resizeApp()
  }
