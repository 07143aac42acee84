export { PROJECT_EVENT_METADATA } from "./projectEvents.ts"
export { SIDEBAR_EVENT_METADATA } from "./sidebarEvents.ts"
export { TrackingEventName } from "./TrackingEventName.ts"
