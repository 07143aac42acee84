import { accountEvents } from "./accountEvents.ts"
import { chatEvents } from "./chatEvents.ts"
import { composerEvents } from "./composerEvents.ts"
import { notificationEvents } from "./notificationEvents.ts"
import { shellEvents } from "./shellEvents.ts"
import { sidebarEvents } from "./sidebarEvents.ts"

/** The names of usage events. Each subject has its own table; they join here. */
export const TrackingEventName = {
  ...accountEvents,
  ...chatEvents,
  ...composerEvents,
  ...notificationEvents,
  ...shellEvents,
  ...sidebarEvents
} as const
export type TrackingEventName = (typeof TrackingEventName)[keyof typeof TrackingEventName]
