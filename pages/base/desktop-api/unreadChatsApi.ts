import type {
  NotificationsRpcs,
  PendingAsksState,
  UnreadChatsRecord
} from "#shared/desktop/notifications/rpc.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"
import { onEvents } from "../rpc/index.ts"
import { logFailure } from "../telemetry/index.ts"

/** Tells the desktop what it shows of unread chats, and hears when it wants them all read. */
export function unreadChatsApi(ipc: RpcRuntime<typeof NotificationsRpcs>) {
  const stops = new Map<() => void, () => void>()
  const off = (callback: () => void): void => {
    stops.get(callback)?.()
    stops.delete(callback)
  }
  return {
    setUnreadChats: (payload: UnreadChatsRecord): void => {
      ipc.command("notifications.setUnreadChats", payload).catch((cause: unknown) => {
        logFailure("Pushing the unread chats to main failed", { cause })
      })
    },
    setPendingAsksBadge: (state: PendingAsksState): void => {
      ipc.command("notifications.setPendingAsksBadge", { state }).catch((cause: unknown) => {
        logFailure("Pushing the pending asks badge state to main failed", { cause })
      })
    },
    handlers: {
      markAllRead: {
        on(callback: () => void): void {
          off(callback)
          const requests = ipc.subscription("notifications.markAllReadRequests")
          stops.set(
            callback,
            onEvents(requests, () => callback())
          )
        },
        off
      }
    }
  }
}
