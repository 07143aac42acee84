/*
 * Walks the user through the steps from a Git provider to its repositories, one phase of a single
 * state at a time: choose a provider, connect it, choose a scope, choose repositories. Each step
 * gets callbacks that set the next phase, and whether the way back leads to the provider list is
 * carried along inside the state. The entry decides only the first phase; afterwards it serves to
 * tell whether a picked scope is a new one.
 */
import { useState } from "react"
import type { GitProvider } from "#shared/service/code/repositories/decomposeRepositoryUrl.ts"
import { ConnectProvider } from "./connection/ConnectProvider.tsx"
import { ChooseRepositories, type ChooseRepositoriesProps } from "./listing/ChooseRepositories.tsx"
import { ChooseProvider } from "./picker/ChooseProvider.tsx"
import { ChooseScope } from "./picker/ChooseScope.tsx"
import {
  createProviderSelectionState,
  createRepositorySelectionState,
  getCanReturnToProviders,
  isEntryTarget,
  type RepositorySelectionEntry,
  type RepositorySelectionState
} from "./picker/repositoryPicker.ts"
import type { RepositoryScope } from "./picker/repositoryScopes.ts"

/**
 * The target and the way back are left out because the steps work them out themselves.
 */
type ListProps = Omit<ChooseRepositoriesProps, "target" | "back">

export interface RepositorySelectionStepsProps extends ListProps {
  /**
   * An entry still resolving is not accepted, as the first phase is derived from it once, on
   * mount.
   */
  readonly entry: Exclude<RepositorySelectionEntry, { readonly kind: "resolving" }>
  /** The one that the user was connecting when the app ended. */
  readonly pendingProvider?: GitProvider | undefined
  /** The next time the picker can open there. */
  readonly onScopePicked: (scope: RepositoryScope) => void
  /** From the first step, there is no way back but out. */
  readonly onLeave: () => void
}

export function RepositorySelectionSteps({
  entry,
  pendingProvider,
  onScopePicked,
  onLeave,
  ...list
}: RepositorySelectionStepsProps) {
  const [state, setState] = useState(() => begin(entry, pendingProvider))
  const canReturnToProviders = getCanReturnToProviders(state)
  const openProviders = (): void => setState({ phase: "choose_provider" })
  // If the provider list came earlier, back leads there. Otherwise back leaves the picker, and a
  // second button offers the provider list.
  const back = canReturnToProviders
    ? { onBack: openProviders }
    : { onBack: onLeave, onOtherProvider: openProviders }

  if (state.phase === "choose_provider") {
    return (
      <ChooseProvider
        onProviderChosen={(provider) =>
          setState({ phase: "connect", provider, canReturnToProviders: true })
        }
        onBack={onLeave}
      />
    )
  }
  if (state.phase === "connect") {
    // The key mounts the step anew for another provider, so a refusal or a started sign-in doesn't
    // carry over.
    return (
      <ConnectProvider
        key={state.provider}
        provider={state.provider}
        onLeaveApp={list.onLeaveApp}
        onConnected={() => setState(createProviderSelectionState(state))}
        back={back}
      />
    )
  }
  if (state.phase === "choose_scope") {
    const choose = (scope: RepositoryScope): void => {
      const target = {
        kind: "scoped",
        scope,
        canReturnToScopes: true,
        canReturnToProviders
      } as const
      // Reported only when the target differs from the one the picker was opened with.
      if (!isEntryTarget(entry, target)) onScopePicked(scope)
      setState({ phase: "choose_repositories", target })
    }
    return <ChooseScope provider={state.provider} onScopeChosen={choose} back={back} />
  }
  const { target } = state
  // Goes back to the scopes only if the list was reached from them. An unscoped list, or one
  // opened directly at its scope, uses the general way back.
  const goBackFromList = (): void => {
    if (target.kind === "unscoped" || !target.canReturnToScopes) back.onBack()
    else {
      const { provider } = target.scope
      setState({ phase: "choose_scope", provider, canReturnToProviders })
    }
  }
  return <ChooseRepositories {...list} target={target} back={{ ...back, onBack: goBackFromList }} />
}

/**
 * A pending provider counts only where the entry asks for a provider; an entry that already leads
 * further wins. Its connect step can return to the providers, though the user hasn't seen that
 * list in this mount.
 */
const begin = (
  entry: RepositorySelectionStepsProps["entry"],
  pendingProvider: GitProvider | undefined
): RepositorySelectionState =>
  entry.kind === "provider_required" && pendingProvider
    ? { phase: "connect", provider: pendingProvider, canReturnToProviders: true }
    : createRepositorySelectionState(entry)
