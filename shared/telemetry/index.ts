export { CONNECTOR_EVENT_METADATA } from "./connectorEvents.ts"
export { PROJECT_EVENT_METADATA } from "./projectEvents.ts"
export { SIDEBAR_EVENT_METADATA } from "./sidebarEvents.ts"
export { TrackingEventName } from "./TrackingEventName.ts"
