import { z } from "zod"

export const pluginIdSchema = z.uuid()

/** As its file is named. */
export const pluginComponentNameSchema = z
  .string()
  .max(64)
  .regex(/^[a-z\d]+(?:[-_][a-z\d]+)*$/i)

export const pluginComponentKindSchema = z.enum(["skill", "connector", "command", "agent"])
export type PluginComponentKind = z.infer<typeof pluginComponentKindSchema>

/** By kind, the list of a plugin that holds its components. */
export const PLUGIN_COMPONENT_LISTS = {
  skill: "skills",
  connector: "connectors",
  command: "commands",
  agent: "agents"
} as const satisfies Readonly<Record<PluginComponentKind, string>>
