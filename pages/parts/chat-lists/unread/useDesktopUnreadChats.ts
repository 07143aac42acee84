import { useMemo } from "react"
import type { UnreadChatsRecord } from "#shared/desktop/notifications/rpc.ts"
import { useDesktop } from "../../../base/desktop-api/index.ts"

export interface DesktopUnreadChats {
  readonly setUnreadChats: (payload: UnreadChatsRecord) => void
  /** Gives the function that ends the listening. */
  readonly onMarkAllRead: (callback: () => void) => () => void
}

/** What the desktop shows of unread chats; null in a plain browser. */
export function useDesktopUnreadChats(): DesktopUnreadChats | null {
  const { desktopApi } = useDesktop()
  return useMemo(() => {
    if (!desktopApi) return null
    const { markAllRead } = desktopApi.handlers
    return {
      setUnreadChats: desktopApi.setUnreadChats,
      onMarkAllRead: (callback) => {
        markAllRead.on(callback)
        return () => markAllRead.off(callback)
      }
    }
  }, [desktopApi])
}
