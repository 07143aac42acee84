import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"
import { dockBadgeModes, notificationModes } from "./settings.ts"

const UnreadChat = Schema.Struct({
  id: Schema.String,
  title: Schema.NullOr(Schema.String),
  /** The path of the chat's page. */
  route: Schema.String,
  /** In milliseconds since 1970. */
  updatedAt: Schema.Number
})
/** A chat with an answer that the user has not seen. */
export type UnreadChat = typeof UnreadChat.Type

const UnreadChatsRecord = Schema.Struct({ chats: Schema.Array(UnreadChat) })
export type UnreadChatsRecord = typeof UnreadChatsRecord.Type

const PendingAsksState = Schema.Union([
  /** The page cannot tell. */
  Schema.Struct({ active: Schema.Literal(false) }),
  /** How many questions wait for the user; null while they are being counted. */
  Schema.Struct({ active: Schema.Literal(true), count: Schema.NullOr(Schema.Number) })
])
export type PendingAsksState = typeof PendingAsksState.Type

const NotificationSettings = Schema.Struct({
  mode: Schema.Literals(notificationModes),
  dockBadgeMode: Schema.Literals(dockBadgeModes)
})
export type NotificationSettings = typeof NotificationSettings.Type

/** What the desktop tells of unread chats and open questions while its window is out of sight. */
export class NotificationsRpcs extends RpcGroup.make(
  Rpc.make("notifications.setUnreadChats", { payload: UnreadChatsRecord }),
  Rpc.make("notifications.setPendingAsksBadge", { payload: { state: PendingAsksState } }),
  /** Whether a coding session of this machine has news, or waits for an answer. */
  Rpc.make("notifications.hasUnseenCodeSessions", { success: Schema.Boolean, stream: true }),
  /** Somebody outside the page wants every chat marked as read. */
  Rpc.make("notifications.markAllReadRequests", { stream: true }),
  Rpc.make("notifications.settings", { success: NotificationSettings, stream: true }),
  Rpc.make("notifications.setMode", { payload: { mode: Schema.Literals(notificationModes) } }),
  Rpc.make("notifications.setDockBadgeMode", {
    payload: { mode: Schema.Literals(dockBadgeModes) }
  })
) {}
