import { Option, Schema } from "effect"
import { READ_SCOPES, type ReadScope } from "#shared/desktop/files-layer/readScopes.ts"
import { listReadScopesUpTo, narrowReadScope } from "./narrowReadScope.ts"

/** Whether the assistant of a work chat may reach this computer, and how far. */
export interface ComputerAccessPolicy {
  readonly enabled: boolean
  /** The widest scope that a user may choose. */
  readonly maximumReadScope: ReadScope
  /** In force while the user has chosen none. */
  readonly defaultReadScope: ReadScope
  readonly excludedPaths: readonly string[]
  /** Folders may be set to take changes without asking. */
  readonly autoApproveAllowed: boolean
}

const layer = Schema.Struct({
  enabled: Schema.optionalKey(Schema.Boolean),
  autoApproveAllowed: Schema.optionalKey(Schema.Boolean)
})

const PolicyInputs = Schema.Struct({
  /** The feature has reached this user. */
  rollout: Schema.Boolean,
  organization: Schema.optionalKey(layer),
  workspace: Schema.optionalKey(layer)
})
export type PolicyInputs = typeof PolicyInputs.Type

/** The service gives the inputs, or only whether the feature has reached the user. */
const PolicySetting = Schema.Union([Schema.Boolean, PolicyInputs])
const readPolicySetting = Schema.decodeUnknownOption(PolicySetting)

/** Each layer can take a right away, and none can give one back. */
export function resolveComputerAccessPolicy({
  rollout,
  organization,
  workspace
}: PolicyInputs): ComputerAccessPolicy {
  const isAllowed = (right: keyof typeof layer.Type) =>
    rollout && organization?.[right] !== false && workspace?.[right] !== false
  return {
    enabled: isAllowed("enabled"),
    maximumReadScope: READ_SCOPES.wholeComputer,
    defaultReadScope: READ_SCOPES.homeAndAuthorizedFolders,
    excludedPaths: [],
    autoApproveAllowed: isAllowed("autoApproveAllowed")
  }
}

/** From the service's setting "oskaWorkComputerAccessPolicy". What nobody can read allows nothing. */
export function readComputerAccessPolicy(settingValue: unknown): ComputerAccessPolicy {
  const setting = Option.getOrElse(readPolicySetting(settingValue), () => false)
  return resolveComputerAccessPolicy(typeof setting === "boolean" ? { rollout: setting } : setting)
}

export function resolveRequestReadScope(
  preferred: ReadScope | null,
  { defaultReadScope, maximumReadScope }: ComputerAccessPolicy
): ReadScope {
  return narrowReadScope(preferred ?? defaultReadScope, maximumReadScope)
}

/** What a page of settings shows. */
export interface ReadScopeSettings {
  readonly readScope: ReadScope
  readonly choices: readonly ReadScope[]
}

/** Null while the assistant can't reach this computer at all. */
export function readScopeSettings(
  preference: { readonly readScope?: ReadScope | null } | undefined,
  policy: ComputerAccessPolicy
): ReadScopeSettings | null {
  if (!policy.enabled) return null
  return {
    readScope: resolveRequestReadScope(preference?.readScope ?? null, policy),
    choices: listReadScopesUpTo(policy.maximumReadScope)
  }
}
