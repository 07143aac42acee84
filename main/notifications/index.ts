export { notificationServices } from "./notificationServices.ts"
export { notificationsRpcs } from "./rpc.ts"
