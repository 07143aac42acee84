/*
 * Turns the home's config.toml, with a workspace's file laid over it for the tool keys, into
 * checked settings with all defaults filled in, and shapes them for the app. Text that isn't TOML
 * makes a read fail with RequestFailed, while a value the schema refuses is dropped and named in a
 * warning. Writing changes one value in the text through setTomlValue and swaps the whole file in.
 * No settings are kept in memory between reads, so the next read sees what others have written.
 */
import { mkdirSync, readFileSync, renameSync, writeFileSync } from "node:fs"
import { dirname, join } from "node:path"
import { parse, TomlError, type TomlValue } from "smol-toml"
import { z } from "zod"
import type { AppServerRuntime, PrAutomations } from "#shared/desktop/agent-runtime/settings.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { RequestFailed } from "../connection/RequestFailed.ts"
import { McpServerSettingsSchema } from "../tools/mcp/McpServers.ts"
import { ToolSettingsSchema } from "../tools/permissions/ToolSettings.ts"
import type { ApprovalPolicy } from "../tools/TurnHost.ts"
import type { HomeDatabase } from "./HomeDatabase.ts"
import { setTomlValue } from "./setTomlValue.ts"

/**
 * Both the schema and the list shown to the app come from here, so a policy added here is accepted
 * and offered alike.
 */
export const approvalPolicies: readonly ApprovalPolicy[] = ["ask", "auto", "full"]

/**
 * Stands in when the whole table is missing; the defaults inside the schema step in when the table
 * is there but lacks a key. It has to be complete, because zod hands it out as it is.
 */
const pullRequestDefaults = { auto_fix: false, auto_merge: false, archive_on_merge: false }

/**
 * Each top-level key added here has a default. The parse of an empty object in readHome and the
 * second parse in read count on that: a required key would make both throw.
 */
const SettingsSchema = ToolSettingsSchema.extend({
  default_approval_policy: z.enum(approvalPolicies).default("ask"),
  default_model: z.string().default("steady"),
  models: z
    .array(
      z.object({
        alias: z.string(),
        display_name: z.string(),
        provider_model: z.string().optional(),
        thinking_levels: z.array(z.string()).default([])
      })
    )
    .min(1)
    .default([
      { alias: "steady", display_name: "Steady", thinking_levels: ["low", "medium", "high"] },
      { alias: "quick", display_name: "Quick", thinking_levels: [] }
    ]),
  telemetry: z.boolean().default(true),
  pull_requests: z
    .object({
      auto_fix: z.boolean().default(false),
      auto_merge: z.boolean().default(false),
      archive_on_merge: z.boolean().default(false)
    })
    .default(pullRequestDefaults),
  worktrees: z
    .object({ limit: z.int().min(0).default(10), auto: z.boolean().default(false) })
    .default({ limit: 10, auto: false }),
  browser_domains: z.array(z.string()).default([]),
  mcp_servers: z.record(z.string(), McpServerSettingsSchema).default({})
})
export type Settings = z.infer<typeof SettingsSchema>

/** Every process reads the files anew: people and other programs write them too. */
export class SettingsFile {
  readonly #database: HomeDatabase
  readonly #file: string

  constructor(database: HomeDatabase, home: string) {
    this.#database = database
    this.#file = join(home, "config.toml")
  }

  /**
   * A trusted workspace has a file of its own, for what tools may touch there. Anything else, such as
   * whether the user is asked, is the home's alone: a workspace may come from anywhere.
   */
  read(workspace?: string): { readonly settings: Settings; readonly warnings: readonly string[] } {
    // Nothing here asks whether the workspace is trusted: the caller has to settle that before it
    // passes a path.
    const own = workspace ? readToml(join(workspace, ".oska", "config.toml")) : {}
    const values: Record<string, unknown> = { ...readToml(this.#file) }
    // Only the keys of the tool schema are taken from the workspace, and each replaces the home's
    // value whole, without merging lists or tables. A key the workspace doesn't name keeps the
    // home's value.
    for (const name of Object.keys(ToolSettingsSchema.shape)) {
      if (Object.hasOwn(own, name)) values[name] = own[name]
    }
    const read = SettingsSchema.safeParse(values)
    if (read.success) return { settings: read.data, warnings: [] }
    // One wrong value costs only itself.
    const wrong = new Set(read.error.issues.map(({ path }) => String(path[0])))
    // Values are dropped by their top-level name. With worktrees = { limit = -1, auto = true } the
    // issue's path is worktrees, limit, so the whole table goes and its default comes back: limit
    // 10, auto false. The warning still names worktrees.limit.
    const rest = Object.entries(values).filter(([name]) => !wrong.has(name))
    return {
      settings: SettingsSchema.parse(Object.fromEntries(rest)),
      warnings: read.error.issues.map(({ path, message }) => `${path.join(".")}: ${message}`)
    }
  }

  /** The home's own; the defaults while its file can't be read. */
  readHome(): Settings {
    // A read throws when the file isn't valid TOML; callers of this method get usable settings
    // even then, but no warnings.
    try {
      return this.read().settings
    } catch {
      return SettingsSchema.parse({})
    }
  }

  /** Gives what kept it from being saved. */
  write(path: readonly [table: string | undefined, key: string], value: TomlValue): string[] {
    try {
      // Two processes may want to write at once.
      this.#database.atOnce(() => {
        // The text is read inside atOnce, so a change another process has just saved is kept.
        // Invalid TOML throws here, before anything is written; a missing file reads as empty and
        // is created below.
        const text = setTomlValue(readText(this.#file), path, value)
        mkdirSync(dirname(this.#file), { recursive: true })
        // Written beside the file and then renamed over it, so that a reader finds either the old
        // text or the new one, not half of it.
        writeFileSync(`${this.#file}.new`, text, { mode: 0o600 })
        renameSync(`${this.#file}.new`, this.#file)
      })
      return []
    } catch (error) {
      return [error instanceof TomlError ? describe(this.#file, error) : String(error)]
    }
  }
}

/** Who has started the runtime may forbid it to tell anybody of its work. */
export const telemetryOf = ({ telemetry }: Settings): AppServerRuntime["config"]["telemetry"] =>
  process.env["OSKA_AGENT_MONITORING"] === "off"
    ? { enabled: false, lock: "monitoring_not_allowed" }
    : { enabled: telemetry, lock: null }

export const prAutomationsOf = ({ pull_requests: defaults }: Settings): PrAutomations => ({
  available: true,
  autoFix: { enabled: defaults.auto_fix, lock: null },
  autoMerge: { enabled: defaults.auto_merge, lock: null },
  archiveOnMerge: { enabled: defaults.archive_on_merge, lock: null }
})

/** What the app gets to see of the settings, with what one session has chosen. */
export function describeRuntime(
  { settings, warnings }: ReturnType<SettingsFile["read"]>,
  chosen: {
    readonly approvalPolicy?: string
    readonly modelAlias?: string | undefined
    readonly reasoningEffort?: string | undefined
  } = {}
): AppServerRuntime {
  // Only the model in use gets a reasoning effort: the chosen one, else its first level, else
  // null. With the default models and nothing chosen, "steady" shows "low"; with "quick" chosen it
  // is null, as that model has no levels.
  const alias = chosen.modelAlias ?? settings.default_model
  return {
    activeApprovalPolicy: chosen.approvalPolicy ?? settings.default_approval_policy,
    approvalPolicies: [...approvalPolicies],
    config: {
      activeModel: { alias },
      models: settings.models.map((model) => ({
        alias: model.alias,
        displayName: model.display_name,
        ...(model.provider_model !== undefined && { providerModel: model.provider_model }),
        thinking_levels: model.thinking_levels,
        currentReasoningEffort:
          model.alias === alias
            ? (chosen.reasoningEffort ?? model.thinking_levels[0] ?? null)
            : null
      })),
      validationWarnings: [...warnings],
      experimentalEnableStorageUsage: true,
      telemetry: telemetryOf(settings),
      prAutomations: prAutomationsOf(settings),
      worktrees: settings.worktrees
    }
  }
}

function readToml(file: string): Readonly<Record<string, unknown>> {
  try {
    const settings: unknown = { ...parse(readText(file)) }
    return isRecord(settings) ? settings : {}
  } catch (error) {
    // Only a fault in the TOML becomes a refused request that names file and line; other errors
    // pass through unchanged.
    if (!(error instanceof TomlError)) throw error
    const reason = "oska_config_invalid"
    throw new RequestFailed("invalid_params", describe(file, error), { reason })
  }
}

/** Without the line itself, in which a key may stand. */
const describe = (file: string, error: TomlError): string =>
  `${file}, line ${error.line}: ${error.message.split("\n")[0]?.replace("Invalid TOML document: ", "")}`

function readText(file: string): string {
  try {
    // A file that can't be read counts as empty, which parses to no settings at all and so leads
    // to the defaults.
    return readFileSync(file, "utf8")
  } catch {
    return ""
  }
}
