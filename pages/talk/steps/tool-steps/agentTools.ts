/** The tools that every agent has for its own work, as the wire calls them, and what each one does. */
export const SUBAGENT_TOOL_OPERATIONS: Readonly<Record<string, string>> = {
  "agents.list": "list",
  "agents.list_configs": "list_configs",
  "subagent.spawn": "spawn",
  "subagent.send": "send",
  "subagent.read": "read",
  "subagent.stop": "stop"
}

export const PROCESS_TOOL_OPERATIONS: Readonly<Record<string, string>> = {
  "process.start": "start",
  "process.list": "list",
  "process.read": "read",
  "process.write": "write",
  "process.stop": "stop"
}

/** Schedules that a session keeps: its loops. */
export const CRON_TOOL_ACTIONS = {
  "cron.schedule": "schedule",
  "cron.cancel": "cancel",
  "cron.update": "update",
  "cron.list": "list",
  "cron.clear": "clear"
} as const

/** "connector.notes.create_page" is the tool "create_page" of the connector "notes". */
export const CONNECTOR_TOOL_NAME = /^connector\.([^.]+)\.(.+)$/

/** The name of a tool of the app itself, without what says so: "wait" of "oska.wait". */
export const getOskaToolName = (toolName: string): string => toolName.replace(/^oska\./, "")
