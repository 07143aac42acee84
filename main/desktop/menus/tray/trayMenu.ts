import { Effect, FiberSet, Layer, Stream } from "effect"
import type { MenuEntry } from "#desktop-shell"
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import { DesktopApp } from "../../../base/app/index.ts"
import { languageChanges } from "../../../base/texts/index.ts"
import { AuthService } from "../../../service/account/index.ts"
import {
  markAllCodeSessionsSeen,
  UnreadChats,
  unseenCodeSessions
} from "../../notifications/index.ts"
import { RecordingControls } from "../../recording-controls/index.ts"
import { MainWindow, Navigation, Tray } from "../../shell/index.ts"
import { trayUpdateItems, UpdatesService } from "../../updates/index.ts"
import { createTroubleshootMenu } from "../createTroubleshootMenu.ts"
import { makeNativeDictationMenu } from "../dictation/makeNativeDictationMenu.ts"
import { buildTrayMenu, type TrayActions } from "./buildTrayMenu.ts"
import { createTrayMeetingItems } from "./createTrayMeetingItems.ts"
import { followTrayIconSetting } from "./followTrayIconSetting.ts"

/** The icon talks over a library whose loading must not hold up the first window. */
const TRAY_DELAY = "2 seconds"

/** A panel that restarts is back by then. */
const PANEL_RESTART_LIMIT = "10 seconds"

/** Shows the tray icon while the user wants one, with a menu that is always true. */
export const trayMenu = (zipLogsItem: () => MenuEntry, zipLogsChanges: Stream.Stream<unknown>) =>
  Layer.effectDiscard(
    Effect.gen(function* () {
      const app = yield* DesktopApp
      const tray = yield* Tray
      const { mainWindowState } = yield* MainWindow
      const { chats } = yield* UnreadChats
      const { snapshots } = yield* AuthService
      const recording = yield* RecordingControls
      const dictationMenu = yield* makeNativeDictationMenu
      const updates = yield* UpdatesService
      const isWanted = yield* followTrayIconSetting
      const actions = yield* makeTrayActions

      const isSignedIn = Stream.changes(
        Stream.map(snapshots, ({ status }) => status === "signed_in")
      )
      const views = Stream.map(
        Stream.zipLatestAll(
          chats,
          unseenCodeSessions,
          isSignedIn,
          recording.offered,
          recording.switches,
          updates.statusChanges,
          dictationMenu.changes,
          languageChanges,
          zipLogsChanges
        ),
        ([unreadChats, unseen, signedIn, controls, switches]) => ({
          tooltip: app.name,
          menu: buildTrayMenu(
            {
              appName: app.name,
              isSignedIn: signedIn,
              unreadChats: unreadChats ?? [],
              unseenCodeSessions: unseen,
              dictationItems: dictationMenu.items(),
              meetingItems: createTrayMeetingItems(controls, switches, recording.setSwitch),
              updateItems: trayUpdateItems(),
              troubleshootMenu: createTroubleshootMenu(app, zipLogsItem(), () =>
                mainWindowState.getWebContents()
              )
            },
            actions
          )
        })
      )
      yield* isWanted.pipe(
        Stream.switchMap((isOn) =>
          isOn ? Stream.mapEffect(views, tray.show) : Stream.fromEffect(tray.hide)
        ),
        Stream.runDrain,
        Effect.delay(TRAY_DELAY),
        Effect.forkScoped
      )
      yield* Effect.forkScoped(Stream.runForEach(tray.clicks, () => openMainWindow))
      yield* tray.losses.pipe(
        Stream.switchMap(() => Stream.fromEffect(bringBackHiddenWindow)),
        Stream.runDrain,
        Effect.forkScoped
      )
    })
  )

const openMainWindow = Effect.gen(function* () {
  const { mainWindowState, revealMainWindowAcrossSpaces } = yield* MainWindow
  yield* revealMainWindowAcrossSpaces
  mainWindowState.getMainWindow()?.focusForeground()
})

const makeTrayActions = Effect.gen(function* () {
  const app = yield* DesktopApp
  const { triggerNewChat, navigateToPath, openMainViewDialog } = yield* Navigation
  const { markAllChatsRead } = yield* UnreadChats
  const run = yield* FiberSet.makeRuntime<MainWindow>()
  const openSettings = openMainViewDialog({ commandId: appCommands.openSettings.id })
  return {
    openMainWindow: () => void run(openMainWindow),
    triggerNewChat: () => void run(triggerNewChat),
    navigateToPath: (path) => void run(navigateToPath(path)),
    markAllChatsRead: () => {
      void run(markAllChatsRead)
      void markAllCodeSessionsSeen()
    },
    openDesktopSettings: () => void run(Effect.andThen(openMainWindow, openSettings)),
    quit: () => app.quit()
  } satisfies TrayActions
})

/** Without an icon nobody could find a hidden window again. */
const bringBackHiddenWindow = Effect.gen(function* () {
  const app = yield* DesktopApp
  const { mainWindowState, revealMainView } = yield* MainWindow
  yield* Effect.sleep(PANEL_RESTART_LIMIT)
  if (mainWindowState.window.isVisible()) return
  if ((yield* Effect.promise(() => app.findTrayHost())) !== "present") yield* revealMainView
})
