import { join } from "node:path"
import type { App, AppWindow } from "#desktop-shell"
import { build } from "../../../base/app/index.ts"
import { findNativeViewCommand } from "../../../desktop/native-views/index.ts"
import { getDesktopKeymap } from "../../../desktop/shortcuts/index.ts"
import { BrowserEngineSession } from "../actions/BrowserEngineSession.ts"
import type { BrowserViewAdapter } from "../service/BrowserView.ts"
import type { CreateBrowserEngine } from "./BrowserEngine.ts"
import { BrowserProfile, type BrowserProfileOptions } from "./BrowserProfile.ts"
import { createBrowserView, type OpenExternal } from "./createBrowserView.ts"
import { loadFavicon } from "./favicons/loadFavicon.ts"

export interface BrowserViewAdapterOptions extends Omit<BrowserProfileOptions, "frameScriptPath"> {
  readonly app: App
  readonly window: AppWindow
  /** Names the cookies and storage of the account that is shown, also after a restart. */
  readonly profileName: () => string
  /** Asks the user before another program opens a link. */
  readonly openExternal: OpenExternal
  /** Runs a command of the app whose keys were pressed in the page of a tab. */
  readonly runCommand: (command: string, instanceId: string) => void
  readonly frameScriptPath?: string
  readonly createEngine?: CreateBrowserEngine
}

/** Makes the pages of the browser's tabs. What they keep is the same for all of them. */
export function createBrowserViewAdapter({
  app,
  window,
  profileName,
  openExternal,
  runCommand,
  keepDownload,
  tellRefusedDownload,
  frameScriptPath = join(build.bridgeFolder, "browserFrame.js"),
  createEngine = (page) => new BrowserEngineSession(page)
}: BrowserViewAdapterOptions): BrowserViewAdapter {
  const getProfile = () =>
    BrowserProfile.of(app.sessionOf(profileName()), {
      frameScriptPath,
      keepDownload,
      tellRefusedDownload
    })
  return {
    isHostFocused: () => window.isFocused(),
    readCopied: async () => (await app.clipboard.read()).text ?? "",
    onPanelsGone(listener) {
      const { page } = window
      const hear = (): void => listener()
      page.on("did-navigate", hear).on("render-process-gone", hear)
      return () => void page.off("did-navigate", hear).off("render-process-gone", hear)
    },
    create: (history, instanceId, isWanted) =>
      createBrowserView({
        app,
        window,
        profile: getProfile(),
        history,
        isWanted,
        instanceId,
        openExternal,
        findCommand: (input) =>
          findNativeViewCommand(input, getDesktopKeymap(), app.appearance.keyboardLayout),
        runCommand: (command) => runCommand(command, instanceId),
        createEngine
      }),
    loadIcon: (pageUrl, icon) => loadFavicon(getProfile().session, pageUrl, icon),
    clearData: () => getProfile().clearData()
  }
}
