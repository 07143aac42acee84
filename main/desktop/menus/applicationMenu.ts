import { Effect, Layer } from "effect"
import type { AppWindow, KeyInput, MenuEntry, View } from "#desktop-shell"
import { WindowControlChannels } from "#shared/desktop/shell/channels.ts"
import type { LocalSyncedStoreRuntime } from "#shared/desktop/synced-store/index.ts"
import { DesktopApp, listen } from "../../base/app/index.ts"
import { limitToMainView, MainWindow } from "../shell/index.ts"
import { applicationMenuKeys, getDesktopKeymap } from "../shortcuts/index.ts"
import { buildApplicationMenu } from "./buildApplicationMenu.ts"
import { makeContributions } from "./makeContributions.ts"
import { findMenuKey, menuKeys } from "./menuKeys.ts"

/** In the window's page, below the button that opens the same menu. */
const KEYBOARD_MENU_ANCHOR = { x: 8, y: 40 }

/**
 * The application menu of a window without a menu bar, and its keys. It is built anew each time it
 * opens, so that it never shows old keys, places or words.
 */
export const applicationMenu = (
  syncedStores: LocalSyncedStoreRuntime,
  zipLogsItem: () => MenuEntry
) =>
  Layer.effectDiscard(
    Effect.gen(function* () {
      // There the browser has the menu bar.
      if (process.platform === "darwin") return
      const app = yield* DesktopApp
      const { window } = (yield* MainWindow).mainWindowState
      const contributionsFor = yield* makeContributions(syncedStores, zipLogsItem)
      const { windowCommands } = contributionsFor(window)
      const popupApplicationMenu = (owner: AppWindow): void => {
        const menu = buildApplicationMenu(contributionsFor(owner))
        void app.menus.popup(owner, menu, KEYBOARD_MENU_ANCHOR)
      }

      const { bindApplicationMenuKeys } = applicationMenuKeys({
        // An open menu has the keys to itself, and nobody hears of them.
        menuKeysIgnored: () => false,
        popupApplicationMenu
      })
      yield* Effect.acquireRelease(
        Effect.sync(() => bindApplicationMenuKeys(window)),
        (unbind) => Effect.sync(unbind)
      )
      yield* listen(window, "view-opened", (view: View) => {
        view.once("closed", bindApplicationMenuKeys(window, view.page))
      })
      yield* listen(window.page, "unhandled-input-event", (input: KeyInput) => {
        const keymap = getDesktopKeymap()
        const keys = menuKeys(keymap, windowCommands, !app.isPackaged)
        findMenuKey(keys, input, keymap, app.appearance.keyboardLayout)?.run(window)
      })
      yield* Effect.acquireRelease(
        Effect.sync(() =>
          limitToMainView(app, window).on(WindowControlChannels.OPEN_APPLICATION_MENU, () =>
            popupApplicationMenu(window)
          )
        ),
        (stop) => Effect.sync(stop)
      )
    })
  )
