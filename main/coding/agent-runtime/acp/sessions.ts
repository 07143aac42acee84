/*
 * Builds the app's picture of a session from the agent's answer when one is created, loaded or
 * forked. Each way gives a pair: the session with its trust state, and the settings that can be
 * chosen for it. A new session goes through the path for loaded ones with an empty title and time,
 * so both read trust from the answer's _meta. A fork takes trust from its source instead and
 * doesn't look at _meta. Settings that have no place here are logged and skipped, so they don't
 * keep a session from opening.
 */
import { z } from "zod"
import type { Logger } from "../../../base/telemetry/index.ts"
import type { WithMeta } from "./protocol.ts"

export interface SelectChoice {
  readonly id: string
  readonly name: string
  readonly description: string | null
}
interface SelectSetting {
  readonly id: string
  readonly current: string
  readonly choices: readonly SelectChoice[]
}

/** What can be chosen for a session. Null where the agent offers nothing. */
export interface AgentSessionConfig {
  readonly mode: SelectSetting | null
  readonly model: SelectSetting | null
  readonly thinking: SelectSetting | null
}
const EMPTY_AGENT_SESSION_CONFIG: AgentSessionConfig = { mode: null, model: null, thinking: null }

export interface PlainChoice {
  readonly value: string
  readonly name: string
  readonly description?: string | null
}
/**
 * Choices come flat or in groups, and both may be mixed in one list. The "options" key tells them
 * apart.
 */
type ChoiceOrGroup = PlainChoice | { readonly options: readonly PlainChoice[] }

export interface ConfigOption {
  readonly type: string
  readonly id: string
  readonly category?: string | null
  readonly currentValue?: unknown
  readonly options?: readonly ChoiceOrGroup[]
}

/**
 * Maps a category to the field it fills. Two categories lead to "thinking", so if an agent sends
 * both, the later one in its list stays.
 */
const configPlaces = new Map<string, keyof AgentSessionConfig>([
  ["mode", "mode"],
  ["model", "model"],
  ["thinking", "thinking"],
  ["thought_level", "thinking"]
])

export function agentSessionConfigFromAcp(
  options: readonly ConfigOption[] | null | undefined,
  logger: Pick<Logger, "warn">
): AgentSessionConfig {
  // A copy, since the loop writes into it and the empty config is shared by all calls.
  const config = { ...EMPTY_AGENT_SESSION_CONFIG }
  for (const { type, id, category, currentValue, options: choices = [] } of options ?? []) {
    if (type !== "select") {
      logger.warn(`Unsupported config option type "${type}" for id "${id}", skipping`)
      continue
    }
    // The category decides the place, not the id. The id is kept in the setting under its own
    // name, so an option with the id "x" and the category "model" fills model with id "x".
    const place = configPlaces.get(category ?? "")
    if (place) {
      const current = typeof currentValue === "string" ? currentValue : ""
      config[place] = { id, current, choices: flattenSelectOptions(choices) }
    } else {
      const name = category ?? "(none)"
      logger.warn(`Unsupported config option category "${name}" for id "${id}", skipping`)
    }
  }
  return config
}

/**
 * Groups are opened in place: order stays, but what a group carries beside its options is lost. A
 * missing description becomes null.
 */
export const flattenSelectOptions = (options: readonly ChoiceOrGroup[]): SelectChoice[] =>
  options
    .flatMap((option) => ("options" in option ? option.options : [option]))
    .map(({ value, name, description }) => ({ id: value, name, description: description ?? null }))

const SESSION_WORKSPACE_TRUST_META_SCHEMA = z.object({
  status: z.string(),
  details: z
    .object({ reason: z.string().nullish(), paths: z.array(z.string()).nullish() })
    .nullish()
})

export interface TrustState {
  readonly trustStatus: string
  readonly trustDetails: {
    readonly reason: string | null
    /** What the folder brings along that would run. */
    readonly paths: readonly string[]
  } | null
}
const trusted: TrustState = { trustStatus: "trusted", trustDetails: null }

/** What can't be read is not trusted. */
export function sessionTrustStateFromAcp(
  { _meta }: WithMeta,
  fallback: TrustState,
  logger: Pick<Logger, "error">
): TrustState {
  // Only a missing key leads to the fallback. A key that is there with an undefined or malformed
  // value goes on to the schema, fails, and ends as untrusted.
  if (!_meta || !Object.hasOwn(_meta, "workspace_trust")) return fallback
  const { data, error } = SESSION_WORKSPACE_TRUST_META_SCHEMA.safeParse(_meta["workspace_trust"])
  if (!data) {
    logger.error(
      `sessionTrustStateFromAcp: workspace_trust did not match the contract, treating the workspace as untrusted: ${JSON.stringify(error.issues)}`
    )
    return { trustStatus: "untrusted", trustDetails: null }
  }
  const { status, details } = data
  // The status is passed on as any string, not checked against known words. Details that are there
  // but lack paths get an empty list, so readers needn't test for null twice.
  return {
    trustStatus: status,
    trustDetails: details ? { reason: details.reason ?? null, paths: details.paths ?? [] } : null
  }
}

export interface AcpSession extends TrustState {
  readonly sessionId: string
  readonly cwd: string
  readonly title: string | null
  readonly updatedAt: string | null
}

export interface OpenedAnswer extends WithMeta {
  readonly configOptions?: readonly ConfigOption[] | null
}
type OpenLogger = Pick<Logger, "warn" | "error">

export const sessionFromAcp = (
  answer: OpenedAnswer & { readonly sessionId: string },
  cwd: string,
  logger: OpenLogger
) => {
  const { sessionId } = answer
  return loadedSessionFromAcp(answer, { sessionId, cwd, title: null, updatedAt: null }, logger)
}

/** A copy is trusted as its source is. */
export const forkedSessionFromAcp = (
  { sessionId, configOptions }: OpenedAnswer & { readonly sessionId: string },
  { cwd, title, trustStatus, trustDetails }: Omit<AcpSession, "sessionId" | "updatedAt">,
  logger: OpenLogger
) => ({
  session: {
    sessionId,
    cwd,
    title,
    updatedAt: null,
    trustStatus,
    trustDetails
  } satisfies AcpSession,
  agentSessionConfig: agentSessionConfigFromAcp(configOptions, logger)
})

/**
 * Identity, folder, title and time come from the caller, because the answer's type promises only
 * settings and _meta. The answer decides trust, and "trusted" stands where it doesn't mention any.
 */
export const loadedSessionFromAcp = (
  answer: OpenedAnswer,
  { sessionId, cwd, title, updatedAt }: Omit<AcpSession, keyof TrustState>,
  logger: OpenLogger
) => ({
  session: {
    sessionId,
    cwd,
    title,
    updatedAt,
    ...sessionTrustStateFromAcp(answer, trusted, logger)
  } satisfies AcpSession,
  agentSessionConfig: agentSessionConfigFromAcp(answer.configOptions, logger)
})
