/*
 * Reads and changes the settings that the runtime holds for the whole machine. Each setter sends
 * its request over the catalogue's connection and passes the answer to assertSaved, which throws
 * if the setting wasn't saved. Browser domains, telemetry and pull request defaults go through
 * #save, which also reports the change for the other processes in the connection pool. The two
 * worktree settings skip that step. Listeners are told separately, through tellChanged.
 */
import type { z } from "zod"
import type { ParamsOf } from "#shared/desktop/agent-runtime/methods.ts"
import {
  AppServerWorkspaceWorktreeAutoUpdateResponseSchema,
  AppServerWorkspaceWorktreeLimitUpdateResponseSchema
} from "#shared/desktop/agent-runtime/projects.ts"
import {
  AppServerBrowserDomainAllowResponseSchema,
  AppServerPrAutomationsUpdateResponseSchema,
  AppServerTelemetrySettingUpdateResponseSchema
} from "#shared/desktop/agent-runtime/settings.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { getLogger, logFault } from "../../../../base/telemetry/index.ts"
import { reportHostSettingChanged } from "../../../agent-runtime/index.ts"
import {
  AppServerConfigWriteError,
  prAutomations,
  readAppServerConfig
} from "../creation/SessionSettings.ts"
import type { LocalBackend } from "../LocalBackend.ts"

const logger = getLogger("code-backend")

type Backend = Pick<LocalBackend, "catalogueConnection" | "connectionPool">

/** Of these each process has a copy of its own. */
type RepeatedSetting =
  | "config/browser_domains/allow"
  | "config/telemetry/update"
  | "config/pr_automations/update"

/** Settings that the runtime keeps for all of this machine. */
export class HostSettings {
  readonly #backend: Backend
  readonly #listeners = new Listeners(logFault)

  constructor(backend: Backend) {
    this.#backend = backend
  }

  async read() {
    // Read afresh from the runtime on each call; nothing is kept in this class.
    const { config } = await readAppServerConfig(await this.#backend.catalogueConnection())
    return {
      telemetry: config.telemetry,
      prAutomations: prAutomations(config.prAutomations),
      worktrees: config.worktrees
    }
  }

  async setWorktreeLimit(limit: number): Promise<number> {
    const connection = await this.#backend.catalogueConnection()
    const answer = await connection.requestParsed(
      "workspace/git/worktrees/limit/update",
      { limit },
      AppServerWorkspaceWorktreeLimitUpdateResponseSchema
    )
    // Has to come before the pruning, so that a limit that was refused doesn't lead to worktrees
    // being pruned.
    assertSaved(answer, "worktree limit")
    // Applies the new limit at once to the worktrees that exist. The limit is already saved by
    // now, so a failed prune is only logged and the call still succeeds.
    await connection
      .request("workspace/git/worktrees/prune", {})
      .catch((error: unknown) => logger.warn(`Failed to prune managed worktrees: ${String(error)}`))
    // The runtime's value is returned and not the argument, so the caller shows what was really
    // stored.
    return answer.limit
  }

  async setAutoWorktree(auto: boolean): Promise<boolean> {
    const connection = await this.#backend.catalogueConnection()
    const answer = await connection.requestParsed(
      "workspace/git/worktrees/auto/update",
      { auto },
      AppServerWorkspaceWorktreeAutoUpdateResponseSchema
    )
    assertSaved(answer, "auto worktree")
    return answer.auto
  }

  async allowBrowserDomain(origin: string): Promise<void> {
    const schema = AppServerBrowserDomainAllowResponseSchema
    // The last argument is used only in the error message, to say what could not be saved.
    await this.#save("config/browser_domains/allow", { origin }, schema, "browser domain")
  }

  async setTelemetry(enabled: boolean) {
    const schema = AppServerTelemetrySettingUpdateResponseSchema
    const method = "config/telemetry/update"
    return (await this.#save(method, { enabled }, schema, "usage telemetry")).setting
  }

  async setPrAutomations(update: ParamsOf<"config/pr_automations/update">) {
    const schema = AppServerPrAutomationsUpdateResponseSchema
    const method = "config/pr_automations/update"
    const answer = await this.#save(method, update, schema, "the pull request defaults")
    // Goes through the same conversion as in read(), so both give the page the same shape.
    return prAutomations(answer.settings)
  }

  /** Whoever changed them: this app, another one, or somebody in a file. */
  onHostSettingsChanged(listener: () => void): () => void {
    // Returns what the subscription returns, a function for the caller to end it with.
    return this.#listeners.subscribe(listener)
  }

  /**
   * Listeners hear of a change only through this call. The setters above don't make it themselves.
   */
  tellChanged(): void {
    this.#listeners.tell()
  }

  /**
   * The method's name decides the type of the parameters, and the schema that of the result. Only
   * the settings listed in RepeatedSetting are accepted.
   */
  async #save<Method extends RepeatedSetting, Schema extends z.ZodType<Saved>>(
    method: Method,
    params: ParamsOf<Method>,
    schema: Schema,
    what: string
  ): Promise<z.infer<Schema>> {
    const connection = await this.#backend.catalogueConnection()
    const answer = await connection.requestParsed(method, params, schema)
    // Checked before the change is reported, so that the other processes don't take over a setting
    // that was refused.
    assertSaved(answer, what)
    // The same method and parameters are handed on, along with the connection that has already had
    // them.
    await reportHostSettingChanged(this.#backend.connectionPool, connection, method, params, logger)
    return answer
  }
}

/**
 * The fields that tell of a failed save. All are optional, so an answer with none of them counts
 * as saved.
 */
interface Saved {
  readonly rejected?: boolean | undefined
  readonly failures?: readonly string[] | undefined
  readonly reason?: string | null | undefined
}

/**
 * Throws if the answer is marked as rejected or lists at least one failure. The runtime's reason
 * is used if there is one. Without it, the failures ["disk full"] for "usage telemetry" give
 * "Failed to save usage telemetry: disk full".
 */
function assertSaved({ rejected, failures = [], reason }: Saved, what: string): void {
  if (!rejected && failures.length === 0) return
  const message = reason ?? `Failed to save ${what}: ${failures.join(", ")}`
  throw new AppServerConfigWriteError("invalid_params", message)
}
