export { TrackingEventName } from "./TrackingEventName.ts"
