import type { MenuEntry } from "#desktop-shell"
import type { UnreadChat } from "#shared/desktop/notifications/rpc.ts"
import { translate } from "../../../base/texts/index.ts"
import type { UnseenCodeSession } from "../../notifications/index.ts"
import { truncatePlainCustomEmojiText } from "./truncatePlainCustomEmojiText.ts"

/** A longer menu would not be read. */
const MAX_TRAY_UNREAD_SESSIONS = 10
/** In UTF-16 units. */
const MAX_TITLE_LENGTH = 48

export interface UnreadSessions {
  readonly unreadChats: readonly UnreadChat[]
  readonly unseenCodeSessions: readonly UnseenCodeSession[]
}

/** Leads to the newest unread chats and coding sessions. */
export function createUnreadItem(
  { unreadChats, unseenCodeSessions }: UnreadSessions,
  navigateToPath: (path: string) => void
): MenuEntry {
  const sessions = [
    ...unreadChats.map((chat) => ({ ...chat, untitled: "tray.menu.untitledChat" as const })),
    ...unseenCodeSessions.map((session) => ({
      ...session,
      untitled: "tray.menu.untitledCodeSession" as const
    }))
  ]
  return {
    type: "submenu",
    label: translate("tray.menu.unreadSessions", { count: sessions.length }),
    entries: sessions
      .toSorted((a, b) => b.updatedAt - a.updatedAt)
      .slice(0, MAX_TRAY_UNREAD_SESSIONS)
      .map(({ title, route, untitled }) => ({
        type: "action",
        label: title?.trim()
          ? truncatePlainCustomEmojiText(title, MAX_TITLE_LENGTH)
          : translate(untitled),
        onClick: () => navigateToPath(route)
      }))
  }
}
