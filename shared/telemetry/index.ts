export { SIDEBAR_EVENT_METADATA } from "./sidebarEvents.ts"
export { TrackingEventName } from "./TrackingEventName.ts"
