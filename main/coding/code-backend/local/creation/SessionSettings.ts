/*
 * Reads and changes the model, reasoning effort and approval policy of a session over its
 * app-server connection, and shapes the runtime's answers for callers. Model changes go through
 * one write whose answer is checked for a refusal before its configuration becomes a catalogue;
 * approval policies have a request of their own. The class keeps no settings, only the set of
 * unnamed thinking levels that it has already logged.
 */
import {
  AppServerApprovalPolicyUpdateResponseSchema,
  AppServerConfigMutationResponseSchema
} from "#shared/desktop/agent-runtime/changes.ts"
import type { ParamsOf } from "#shared/desktop/agent-runtime/methods.ts"
import {
  AppServerConfigReadResponseSchema,
  type AppServerRuntime,
  type PrAutomations
} from "#shared/desktop/agent-runtime/settings.ts"
import { NAMED_REASONING_EFFORTS, type ModelCatalogue } from "#shared/service/code/projects.ts"
import type { NewSession } from "#shared/service/code/sessions.ts"
import { getLogger } from "../../../../base/telemetry/index.ts"
import {
  AppServerResponseError,
  modelCatalogueFromAppServerConfig,
  type AttachedAppServerSession,
  type RpcAppServerConnection
} from "../../../agent-runtime/index.ts"

const logger = getLogger("code-backend")

/** The runtime has not taken a setting. */
export class AppServerConfigWriteError extends AppServerResponseError {}

/** What a change of settings answers: a refusal is an answer, too. */
interface Saved {
  readonly rejected?: boolean | undefined
  readonly failures?: readonly string[] | undefined
  readonly reason?: string | null | undefined
}

/**
 * Throws unless the answer is a full success: a single failure counts as a refusal even when
 * `rejected` is not set.
 */
export function assertAccepted(
  answer: Saved | { readonly accepted: boolean },
  subject: string
): void {
  // The two answer shapes are brought to one. `{ accepted: false }` becomes `{ rejected: true }`
  // with no reason, so its message ends after the subject.
  const refusal = "accepted" in answer ? { rejected: !answer.accepted } : answer
  const { rejected, failures = [], reason }: Saved = refusal
  if (!rejected && failures.length === 0) return
  // A reason wins over the failures, which stand in only when it is null or undefined. Failures
  // "a" and "b" without a reason give the ending ": a; b".
  const why = reason ?? failures.join("; ")
  const message = `The local agent did not save the ${subject}${why && `: ${why}`}`
  throw new AppServerConfigWriteError("invalid_request", message)
}

/** With a session's id it is what holds in that session. */
export async function readAppServerConfig(
  connection: RpcAppServerConnection,
  sessionId?: string
): Promise<AppServerRuntime> {
  const params = sessionId === undefined ? {} : { sessionId }
  const read = await connection.requestParsed(
    "config/read",
    params,
    AppServerConfigReadResponseSchema
  )
  return read.runtime
}

export const approvalPoliciesFromAppServer = ({
  activeApprovalPolicy,
  approvalPolicies
}: Pick<AppServerRuntime, "activeApprovalPolicy" | "approvalPolicies">) => ({
  activeApprovalPolicy,
  approvalPolicies: [...approvalPolicies]
})

export const prAutomations = ({
  available,
  autoFix,
  autoMerge,
  archiveOnMerge
}: PrAutomations) => ({
  available,
  autoFix: lockable(autoFix),
  autoMerge: lockable(autoMerge),
  archiveOnMerge: lockable(archiveOnMerge)
})
/**
 * Passes on just these two fields. It is declared below its user, which works because
 * `prAutomations` reads it when called, not while the module loads.
 */
const lockable = ({ enabled, lock }: PrAutomations["autoFix"]) => ({ enabled, lock })

/** The model, its depth of thought and the agent's rights in one session. */
export class SessionSettings {
  /** Levels without a name that the log knows of. */
  readonly #reportedThinkingLevels = new Set<string>()

  /**
   * Model and effort go together in one write, then the approval policy. If the model write is
   * refused, the policy is not sent.
   */
  async applySessionConfig(
    active: AttachedAppServerSession,
    config: NonNullable<NewSession["config"]>
  ): Promise<void> {
    const { model: modelId, reasoningEffort, approvalPolicy } = config
    if (modelId !== undefined || reasoningEffort !== undefined) {
      await this.applyModelConfig(active, { modelId, reasoningEffort })
    }
    if (approvalPolicy !== undefined) await this.applyApprovalPolicy(active, approvalPolicy)
  }

  /**
   * With neither value given it writes nothing and returns the session's current catalogue, so
   * this path also works while the session is busy with a turn.
   */
  async applyModelConfig(
    { connection, state }: AttachedAppServerSession,
    {
      modelId,
      reasoningEffort
    }: { readonly modelId?: string | undefined; readonly reasoningEffort?: string | undefined }
  ): Promise<ModelCatalogue> {
    const sessionId = state.session.id
    if (modelId === undefined && reasoningEffort === undefined) {
      return this.modelCatalogue((await readAppServerConfig(connection, sessionId)).config)
    }
    // Undefined fields are left out and not sent as undefined, so the request names just what is
    // to change.
    const answer = await this.writeAppServerModelConfig(connection, {
      sessionId,
      ...(modelId !== undefined && { modelAlias: modelId }),
      ...(reasoningEffort !== undefined && { reasoningEffort })
    })
    assertAccepted(answer, "model configuration")
    return this.modelCatalogue(answer.runtime.config)
  }

  /**
   * Returns the parsed answer without judging it: a refusal can arrive as a normal answer, so
   * callers have to pass it to `assertAccepted`.
   */
  async writeAppServerModelConfig(
    connection: RpcAppServerConnection,
    params: ParamsOf<"config/model/write">
  ) {
    try {
      // Not `requestParsed`: an answer that does not fit must cost this call alone.
      const answer = await connection.request("config/model/write", params)
      return AppServerConfigMutationResponseSchema.parse(answer)
    } catch (error) {
      // Only a conflict is reworded, to tell the user that the agent must be idle. Other errors, a
      // failed parse among them, go on unchanged.
      if (!(error instanceof AppServerResponseError) || error.code !== "conflict") throw error
      throw new AppServerConfigWriteError(
        "conflict",
        `The local agent must be idle to change the model or thinking level: ${error.message}`
      )
    }
  }

  async applyApprovalPolicy(
    { connection, state }: AttachedAppServerSession,
    approvalPolicy: string
  ) {
    const { runtime } = await connection.requestParsed(
      "session/approvalPolicy/update",
      { sessionId: state.session.id, approvalPolicy },
      AppServerApprovalPolicyUpdateResponseSchema
    )
    // Built from the runtime in the answer, so the caller gets the policy that the agent reports
    // and not the one it asked for.
    return approvalPoliciesFromAppServer(runtime)
  }

  modelCatalogue(config: AppServerRuntime["config"]): ModelCatalogue {
    const catalogue = modelCatalogueFromAppServerConfig(config)
    for (const level of catalogue.models.flatMap(({ reasoningEfforts }) => reasoningEfforts)) {
      // Models often share levels, so each unnamed one is logged once for the life of this object.
      // It stays in the returned catalogue all the same.
      if (namedLevels.has(level) || this.#reportedThinkingLevels.has(level)) continue
      this.#reportedThinkingLevels.add(level)
      logger.warn(`Thinking level without a label: ${level}`)
    }
    return catalogue
  }
}

/**
 * Initialised after the class is defined, so `modelCatalogue` must not be called while this module
 * is still loading.
 */
const namedLevels: ReadonlySet<string> = new Set(NAMED_REASONING_EFFORTS)
