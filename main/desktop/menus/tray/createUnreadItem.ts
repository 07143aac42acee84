import type { MenuEntry } from "#desktop-shell"
import type { UnreadChat } from "#shared/desktop/notifications/rpc.ts"
import { translate } from "../../shell/index.ts"
import { truncatePlainCustomEmojiText } from "./truncatePlainCustomEmojiText.ts"

/** A longer menu would not be read. */
const MAX_TRAY_UNREAD_SESSIONS = 10
/** In UTF-16 units. */
const MAX_TITLE_LENGTH = 48

/** Leads to the newest unread chats. */
export function createUnreadItem(
  chats: readonly UnreadChat[],
  navigateToPath: (path: string) => void
): MenuEntry {
  return {
    type: "submenu",
    label: translate("tray.menu.unreadSessions", { count: chats.length }),
    entries: chats
      .toSorted((a, b) => b.updatedAt - a.updatedAt)
      .slice(0, MAX_TRAY_UNREAD_SESSIONS)
      .map(({ title, route }) => ({
        type: "action",
        label: title?.trim()
          ? truncatePlainCustomEmojiText(title, MAX_TITLE_LENGTH)
          : translate("tray.menu.untitledChat"),
        onClick: () => navigateToPath(route)
      }))
  }
}
