/*
 * Spreads the event tables of all subjects into one constant object and derives the union of its
 * event names from it. Because the tables are spread in order, a property name that stands in two
 * of them silently keeps the value of the later one, so property names have to differ across
 * tables.
 */
import { accountEvents } from "./accountEvents.ts"
import { agentEvents } from "./agentEvents.ts"
import { canvaEvents } from "./canvaEvents.ts"
import { chatEvents } from "./chatEvents.ts"
import { codeEvents } from "./codeEvents.ts"
import { composerEvents } from "./composerEvents.ts"
import { connectorEvents } from "./connectorEvents.ts"
import { fileEvents } from "./fileEvents.ts"
import { mcpAppEvents } from "./mcpAppEvents.ts"
import { meetingEvents } from "./meetingEvents.ts"
import { memoryEvents } from "./memoryEvents.ts"
import { notificationEvents } from "./notificationEvents.ts"
import { pluginEvents } from "./pluginEvents.ts"
import { projectEvents } from "./projectEvents.ts"
import { readAloudEvents } from "./readAloudEvents.ts"
import { shellEvents } from "./shellEvents.ts"
import { sidebarEvents } from "./sidebarEvents.ts"

/** The names of usage events. Each subject has its own table; they join here. */
export const TrackingEventName = {
  ...accountEvents,
  ...agentEvents,
  ...canvaEvents,
  ...chatEvents,
  ...codeEvents,
  ...composerEvents,
  ...connectorEvents,
  ...fileEvents,
  ...mcpAppEvents,
  ...meetingEvents,
  ...memoryEvents,
  ...notificationEvents,
  ...pluginEvents,
  ...projectEvents,
  ...readAloudEvents,
  ...shellEvents,
  ...sidebarEvents
} as const
/**
 * A type beside the constant of the same name: the union of the values, not of the property names.
 * So "chat.opened" fits and "OPEN_CHAT" does not.
 */
export type TrackingEventName = (typeof TrackingEventName)[keyof typeof TrackingEventName]
