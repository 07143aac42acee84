import { Effect, FiberSet } from "effect"
import type { AppWindow, MenuEntry } from "#desktop-shell"
import {
  appCommands,
  GO_TO_SURFACE_COMMANDS,
  type SivoKeybinding
} from "#shared/desktop/keybindings/index.ts"
import type { LocalSyncedStoreRuntime } from "#shared/desktop/synced-store/index.ts"
import { DesktopApp } from "../../base/app/index.ts"
import { translate, type MessageKey } from "../../base/texts/index.ts"
import { hasAuthSession } from "../../service/account/index.ts"
import { isSurfaceAvailable, Navigation, openExternalSafely } from "../shell/index.ts"
import { getMenuAccelerator } from "../shortcuts/index.ts"
import { updateItems } from "../updates/index.ts"
import type { MenuContributions } from "./buildApplicationMenu.ts"
import { createDeveloperMenus } from "./createDeveloperMenus.ts"
import { createTroubleshootMenu } from "./createTroubleshootMenu.ts"
import { makeNativeDictationMenu } from "./dictation/makeNativeDictationMenu.ts"
import { followHelpLinks } from "./helpLinks.ts"
import { makeWindowCommands } from "./windowCommands.ts"

/** What the application menu of a window is made of, as it is at the moment of the call. */
export const makeContributions = Effect.fnUntraced(function* (
  syncedStores: LocalSyncedStoreRuntime,
  zipLogsItem: () => MenuEntry
) {
  const app = yield* DesktopApp
  const { openMainViewDialog, jumpToSurface, triggerNewChat, runRendererCommand } =
    yield* Navigation
  const run = yield* FiberSet.makeRuntime()
  const getLinks = yield* followHelpLinks
  const dictationMenu = yield* makeNativeDictationMenu

  const openDesktopSettings = (): void => {
    // It would open after the sign-in, when nobody expects it any more.
    if (hasAuthSession()) void run(openMainViewDialog({ commandId: appCommands.openSettings.id }))
  }
  const windowCommands = makeWindowCommands(syncedStores, openDesktopSettings)

  const jumpItem = (surface: "work" | "code"): MenuEntry => ({
    ...pageItem(
      GO_TO_SURFACE_COMMANDS[surface],
      `menu.view.jumpTo.${surface}`,
      () => void run(jumpToSurface(surface))
    ),
    isVisible: isSurfaceAvailable(surface)
  })

  return (window: AppWindow): MenuContributions => ({
    isSignedIn: hasAuthSession(),
    getAccelerator: getMenuAccelerator,
    fileItems: [
      pageItem(appCommands.newChat, "menu.file.newChat", () => void run(triggerNewChat)),
      pageItem(
        appCommands.commandPalette,
        "Keybindings.command_palette",
        () => void run(runRendererCommand(appCommands.commandPalette.id))
      )
    ],
    dictationItems: dictationMenu.items(),
    settingsItem: pageItem(appCommands.openSettings, "menu.app.openSettings", openDesktopSettings),
    viewItems: [jumpItem("work"), jumpItem("code")],
    windowCommands,
    runRendererCommand: ({ id }) => void run(runRendererCommand(id)),
    links: getLinks(),
    openLink: (address) => void openExternalSafely(app, address),
    troubleshootMenu: createTroubleshootMenu(app, zipLogsItem(), () => window.page),
    updateItems: [
      updateItems.checkForUpdateItem(),
      updateItems.restartAndInstallItem(),
      updateItems.releaseNotesItem()
    ],
    debugSubmenus: [
      ...updateItems.debugSubmenus(),
      // Built pages have neither.
      ...(app.isPackaged ? [] : createDeveloperMenus(() => window.page))
    ],
    aboutItem: {
      type: "role",
      role: "about",
      label: translate("menu.app.about", { appName: app.name })
    }
  })
})

/** Leads to a page, which only people have who are signed in. */
const pageItem = (command: SivoKeybinding, label: MessageKey, onClick: () => void) => ({
  type: "action" as const,
  label: translate(label),
  accelerator: getMenuAccelerator(command),
  isEnabled: hasAuthSession(),
  onClick
})
