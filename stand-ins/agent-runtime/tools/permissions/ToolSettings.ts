import { z } from "zod"

/** What the home's TOML file says about tools, as it stands there. */
export const ToolSettingsSchema = z.object({
  /** No others then. All of them when it is absent. */
  enabled_tools: z.array(z.string()).optional(),
  enable_subagents: z.boolean().default(true),
  enable_background_processes: z.boolean().default(true),
  /** Of the servers in `mcp_servers`. */
  enable_connectors: z.boolean().default(true),
  /** Whether the policies "auto" and "full" may spare a question. */
  enable_auto_approve: z.boolean().default(true),
  /** What becomes of paths outside a session's folders. */
  outside_workdir: z.enum(["ask", "deny"]).default("ask"),
  tools: z
    .record(
      z.string(),
      z.object({
        /** "never" allows only what the allow list has; without it the approval policy decides. */
        permission: z.enum(["always", "ask", "never"]).optional(),
        /** Patterns of absolute paths, or the beginnings of commands. */
        allowlist: z.array(z.string()).default([]),
        denylist: z.array(z.string()).default([])
      })
    )
    .default({})
})
export type ToolSettings = z.infer<typeof ToolSettingsSchema>
