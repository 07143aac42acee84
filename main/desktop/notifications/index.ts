export { NotificationsHost } from "./NotificationsHost.ts"
export { notificationServices } from "./notificationServices.ts"
export { Notifier, type ShowRequest } from "./Notifier.ts"
export {
  bubbleKind,
  decide,
  goesOnByItself,
  rememberedSessions,
  type SessionsHeard
} from "./sessions/decide.ts"
export { sessionUpdateFromSession } from "./sessions/sessionUpdateFromSession.ts"
export { ShownNotices } from "./ShownNotices.ts"
export { UnreadChats } from "./UnreadChats.ts"
export {
  forgetUnseenCodeSession,
  forgetUnseenCodeSessions,
  markAllCodeSessionsSeen,
  recordCodeSession,
  registerMarkCodeSessionSeen,
  unseenCodeSessions,
  type UnseenCodeSession
} from "./unseenCodeSessions.ts"
export { notificationsRpcs } from "./rpc.ts"
