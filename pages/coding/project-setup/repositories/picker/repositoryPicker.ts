import type { GitProvider } from "#shared/service/code/repositories/decomposeRepositoryUrl.ts"
import {
  getRepositoryScopeKey,
  hasRepositoryScopes,
  type RepositoryScope
} from "./repositoryScopes.ts"

/** What is known before anybody chooses. */
export type RepositoryPickerContext =
  | { readonly binding: "unbound" }
  | {
      readonly binding: "bound"
      readonly provider: GitProvider
      readonly connection: "resolving" | "disconnected" | "connected"
      /** The account that probably has the repositories. */
      readonly scopeHint:
        | { readonly status: "resolving" | "none" }
        | { readonly status: "resolved"; readonly scope: RepositoryScope }
    }

/** Where the picker opens. */
export type RepositorySelectionEntry =
  | { readonly kind: "provider_required" | "resolving" }
  | { readonly kind: "connect_required" | "scope_required"; readonly provider: GitProvider }
  | {
      readonly kind: "scope_known"
      readonly scope: RepositoryScope
      readonly canReturnToScopes: boolean
    }

/** Whose repositories are listed, and what was chosen on the way there. */
export type RepositoryTarget =
  | {
      readonly kind: "scoped"
      readonly scope: RepositoryScope
      readonly canReturnToScopes: boolean
      readonly canReturnToProviders: boolean
    }
  | {
      readonly kind: "unscoped"
      readonly provider: GitProvider
      readonly canReturnToProviders: boolean
    }

interface ChosenProvider {
  readonly provider: GitProvider
  readonly canReturnToProviders: boolean
}

export type RepositorySelectionState =
  | { readonly phase: "choose_provider" }
  | ({ readonly phase: "connect" } & ChosenProvider)
  | ({ readonly phase: "choose_scope" } & ChosenProvider)
  | { readonly phase: "choose_repositories"; readonly target: RepositoryTarget }

interface EntryOptions {
  /** Chosen earlier in the same dialog. */
  readonly pickedScope: RepositoryScope | null
  readonly canReturnToScopes: boolean
}

export function getRepositorySelectionEntry(
  context: RepositoryPickerContext,
  { pickedScope, canReturnToScopes }: EntryOptions
): RepositorySelectionEntry {
  if (context.binding === "unbound") return { kind: "provider_required" }
  const { provider, connection, scopeHint } = context
  if (connection === "resolving") return { kind: "resolving" }
  if (connection === "disconnected") return { kind: "connect_required", provider }
  if (pickedScope?.provider === provider) {
    return { kind: "scope_known", scope: pickedScope, canReturnToScopes: true }
  }
  if (scopeHint.status !== "resolved") return { kind: "scope_required", provider }
  return { kind: "scope_known", scope: scopeHint.scope, canReturnToScopes }
}

/** Opened while it is "loading", the picker would ask for what is known in a moment. */
export function getRepositoryPickerState(context: RepositoryPickerContext): "loading" | "ready" {
  if (context.binding === "unbound" || context.connection === "disconnected") return "ready"
  const isResolving = context.connection === "resolving" || context.scopeHint.status === "resolving"
  return isResolving ? "loading" : "ready"
}

export function createRepositorySelectionState(
  entry: Exclude<RepositorySelectionEntry, { readonly kind: "resolving" }>
): RepositorySelectionState {
  // The picker did not begin with the providers, so no step leads back to them.
  const canReturnToProviders = false
  switch (entry.kind) {
    case "connect_required":
      return { phase: "connect", provider: entry.provider, canReturnToProviders }
    case "scope_required":
      return createProviderSelectionState({ provider: entry.provider, canReturnToProviders })
    case "scope_known": {
      const { scope, canReturnToScopes } = entry
      const target = { kind: "scoped", scope, canReturnToScopes, canReturnToProviders } as const
      return { phase: "choose_repositories", target }
    }
    default:
      return { phase: "choose_provider" }
  }
}

/** What follows once it is known at which provider, and that provider is connected. */
export const createProviderSelectionState = ({
  provider,
  canReturnToProviders
}: ChosenProvider): RepositorySelectionState =>
  hasRepositoryScopes(provider)
    ? { phase: "choose_scope", provider, canReturnToProviders }
    : {
        phase: "choose_repositories",
        target: { kind: "unscoped", provider, canReturnToProviders }
      }

export function getCanReturnToProviders(state: RepositorySelectionState): boolean {
  if (state.phase === "choose_provider") return false
  return state.phase === "choose_repositories"
    ? state.target.canReturnToProviders
    : state.canReturnToProviders
}

/** Whether the list is the one that the picker would have opened by itself. */
export function isEntryTarget(entry: RepositorySelectionEntry, target: RepositoryTarget): boolean {
  if (target.kind === "scoped") {
    return (
      entry.kind === "scope_known" &&
      getRepositoryScopeKey(entry.scope) === getRepositoryScopeKey(target.scope)
    )
  }
  return (
    (entry.kind === "scope_required" || entry.kind === "connect_required") &&
    entry.provider === target.provider
  )
}
