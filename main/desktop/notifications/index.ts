export { notificationServices } from "./notificationServices.ts"
export { UnreadChats } from "./UnreadChats.ts"
export {
  forgetUnseenCodeSession,
  markAllCodeSessionsSeen,
  recordCodeSession,
  registerMarkCodeSessionSeen,
  unseenCodeSessions,
  type UnseenCodeSession
} from "./unseenCodeSessions.ts"
export { notificationsRpcs } from "./rpc.ts"
