import type { NotificationsRpcs } from "#shared/desktop/notifications/rpc.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"
import { onValues } from "../rpc/index.ts"
import type { Subscribe } from "./shortcutSubscriptions.ts"

/** Whether a coding session of this machine has news, or waits for an answer. */
export const unseenCodeSessionsApi = (ipc: RpcRuntime<typeof NotificationsRpcs>) => {
  const subscribeHasUnseenCodeSessions: Subscribe<boolean> = (listener) =>
    onValues(ipc.subscription("notifications.hasUnseenCodeSessions"), listener)
  return { subscribeHasUnseenCodeSessions }
}
