import type { MenuEntry } from "#desktop-shell"
import { translate } from "../../../base/texts/index.ts"
import { actionItem } from "../actionItem.ts"
import { joinSections } from "../joinSections.ts"
import { createUnreadItem, type UnreadSessions } from "./createUnreadItem.ts"

export interface TrayActions {
  readonly openMainWindow: () => void
  readonly triggerNewChat: () => void
  readonly navigateToPath: (path: string) => void
  readonly markAllChatsRead: () => void
  readonly openDesktopSettings: () => void
  readonly quit: () => void
}

export interface TrayMenuState extends UnreadSessions {
  readonly appName: string
  /** Whoever is not has no pages to go to yet. */
  readonly isSignedIn: boolean
  readonly dictationItems: readonly MenuEntry[]
  readonly meetingItems: readonly MenuEntry[]
  readonly updateItems: readonly MenuEntry[]
  readonly troubleshootMenu: MenuEntry
}

export function buildTrayMenu(state: TrayMenuState, actions: TrayActions): readonly MenuEntry[] {
  const { appName, isSignedIn, dictationItems, meetingItems, updateItems, ...unread } = state
  const { openMainWindow, triggerNewChat, navigateToPath, markAllChatsRead } = actions
  const unreadItems =
    unread.unreadChats.length + unread.unseenCodeSessions.length > 0
      ? [
          createUnreadItem(unread, navigateToPath),
          actionItem(translate("tray.menu.markAllRead"), markAllChatsRead)
        ]
      : []
  return joinSections([
    [
      actionItem(translate("tray.menu.open", { appName }), openMainWindow),
      actionItem(translate("tray.menu.newChat"), triggerNewChat, isSignedIn),
      ...unreadItems
    ],
    dictationItems,
    meetingItems,
    [
      actionItem(translate("tray.menu.settings"), actions.openDesktopSettings, isSignedIn),
      ...updateItems,
      state.troubleshootMenu
    ],
    [actionItem(translate("tray.menu.quit"), actions.quit)]
  ])
}
