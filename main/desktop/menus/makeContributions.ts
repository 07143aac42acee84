import { Effect, FiberSet } from "effect"
import type { AppWindow, MenuEntry } from "#desktop-shell"
import { appCommands, GO_TO_SURFACE_COMMANDS } from "#shared/desktop/keybindings/index.ts"
import type { LocalSyncedStoreRuntime } from "#shared/desktop/synced-store/index.ts"
import { DesktopApp } from "../../base/app/index.ts"
import { translate } from "../../base/texts/index.ts"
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
    type: "action",
    label: translate(`menu.view.jumpTo.${surface}`),
    accelerator: getMenuAccelerator(GO_TO_SURFACE_COMMANDS[surface]),
    isVisible: isSurfaceAvailable(surface),
    isEnabled: hasAuthSession(),
    onClick: () => void run(jumpToSurface(surface))
  })

  return (window: AppWindow): MenuContributions => ({
    isSignedIn: hasAuthSession(),
    getAccelerator: getMenuAccelerator,
    fileItems: [
      {
        type: "action",
        label: translate("menu.file.newChat"),
        accelerator: getMenuAccelerator(appCommands.newChat),
        isEnabled: hasAuthSession(),
        onClick: () => void run(triggerNewChat)
      },
      {
        type: "action",
        label: translate("Keybindings.command_palette"),
        accelerator: getMenuAccelerator(appCommands.commandPalette),
        isEnabled: hasAuthSession(),
        onClick: () => void run(runRendererCommand(appCommands.commandPalette.id))
      }
    ],
    dictationItems: dictationMenu.items(),
    settingsItem: {
      type: "action",
      label: translate("menu.app.openSettings"),
      accelerator: getMenuAccelerator(appCommands.openSettings),
      isEnabled: hasAuthSession(),
      onClick: openDesktopSettings
    },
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
