export { CONNECTOR_EVENT_METADATA } from "./connectorEvents.ts"
export { PLUGIN_EVENT_METADATA } from "./pluginEvents.ts"
export { PROJECT_EVENT_METADATA } from "./projectEvents.ts"
export { SIDEBAR_EVENT_METADATA } from "./sidebarEvents.ts"
export { TrackingEventName } from "./TrackingEventName.ts"
export { createBudgets, type TelemetryBudgets } from "./budgets/createBudgets.ts"
export {
  resolveBudget,
  type BudgetOverrides,
  type TelemetryBudget
} from "./budgets/resolveBudget.ts"
export {
  seriesKey,
  type TelemetryAttributes,
  type TelemetryRecord,
  type TelemetryTiming
} from "./TelemetryRecord.ts"
export { createSurplusFilter } from "./reported-events/repeats.ts"
export type { ReportedEvent } from "./reported-events/ReportedEvent.ts"
