import { z } from "zod"

/** What a session may touch, and how it works. */
export const AgentConfigSchema = z.object({
  cwd: z.string().optional(),
  /** Folders that it works in. */
  workspaceRoots: z.array(z.string()),
  /** Further ones that it may read and write. */
  accessRoots: z.array(z.string()).optional(),
  /** Asks for a new worktree, named after the prompt. */
  worktree: z.object({ kind: z.literal("auto"), prompt: z.string() }).optional(),
  approvalPolicy: z.string().optional(),
  agent: z.string().optional(),
  trustWorkspace: z.boolean().optional()
})
export type AgentConfig = z.infer<typeof AgentConfigSchema>

const AppServerModelSchema = z.object({
  alias: z.string(),
  displayName: z.string(),
  providerModel: z.string().optional(),
  thinking_levels: z.array(z.string()),
  currentReasoningEffort: z.string().nullish()
})
export type AppServerModel = z.infer<typeof AppServerModelSchema>

/** A switch, and what keeps the user from turning it: null when nothing does. */
const LockableSettingSchema = z.object({
  enabled: z.boolean(),
  lock: z.string().nullable()
})

const PrAutomationsSchema = z.object({
  available: z.boolean(),
  autoFix: LockableSettingSchema,
  autoMerge: LockableSettingSchema,
  archiveOnMerge: LockableSettingSchema
})
export type PrAutomations = z.infer<typeof PrAutomationsSchema>

export const AppServerRuntimeSchema = z.object({
  activeApprovalPolicy: z.string(),
  approvalPolicies: z.array(z.string()),
  config: z.object({
    activeModel: z.object({ alias: z.string() }),
    models: z.array(AppServerModelSchema),
    /** What is wrong in the settings file, one line each. */
    validationWarnings: z.array(z.string()),
    experimentalEnableStorageUsage: z.boolean(),
    telemetry: LockableSettingSchema,
    prAutomations: PrAutomationsSchema,
    worktrees: z.object({ limit: z.number(), auto: z.boolean() })
  })
})
export type AppServerRuntime = z.infer<typeof AppServerRuntimeSchema>

export const AppServerConfigReadResponseSchema = z.object({ runtime: AppServerRuntimeSchema })

/** How a setting was saved. A refusal is an answer here. */
const saved = {
  rejected: z.boolean().optional(),
  /** What could not be saved, in words. */
  failures: z.array(z.string()),
  reason: z.string().nullish()
}
export const AppServerBrowserDomainAllowResponseSchema = z.object(saved)
export const AppServerTelemetrySettingUpdateResponseSchema = z.object({
  ...saved,
  setting: LockableSettingSchema
})
export const AppServerPrAutomationsUpdateResponseSchema = z.object({
  ...saved,
  settings: PrAutomationsSchema
})
export const AppServerConnectorCatalogRefreshResponseSchema = z.looseObject({})

/** Settings of this machine. Each process keeps its own copy of them. */
export const settingsMethods = {
  "config/read": {
    params: z.object({ sessionId: z.string().optional() }),
    result: AppServerConfigReadResponseSchema
  },
  "config/browser_domains/allow": {
    params: z.object({ origin: z.string() }),
    result: AppServerBrowserDomainAllowResponseSchema
  },
  "config/telemetry/update": {
    params: z.object({ enabled: z.boolean() }),
    result: AppServerTelemetrySettingUpdateResponseSchema
  },
  "config/pr_automations/update": {
    params: z.object({
      autoFix: z.boolean().optional(),
      autoMerge: z.boolean().optional(),
      archiveOnMerge: z.boolean().optional()
    }),
    result: AppServerPrAutomationsUpdateResponseSchema
  },
  "connector_catalog/refresh": {
    params: z.object({}),
    result: AppServerConnectorCatalogRefreshResponseSchema
  }
}
