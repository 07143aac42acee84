export { notificationServices } from "./notificationServices.ts"
export { UnreadChats } from "./UnreadChats.ts"
export { notificationsRpcs } from "./rpc.ts"
