export const pluginComponentKinds = ["skill", "connector", "command", "agent"] as const
export type PluginComponentKind = (typeof pluginComponentKinds)[number]

/** By kind, the list of a plugin that holds its components. */
export const PLUGIN_COMPONENT_LISTS = {
  skill: "skills",
  connector: "connectors",
  command: "commands",
  agent: "agents"
} as const satisfies Readonly<Record<PluginComponentKind, string>>
