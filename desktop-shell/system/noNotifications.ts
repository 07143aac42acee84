import type { Notifications } from "../interface/System.ts"

/** Other systems let only an installed app notify. */
export const noNotifications: Notifications = {
  authorization: async () => "not-determined",
  show: async () => false
}
