import type { Dispatch } from "react"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { GitProvider } from "#shared/service/code/repositories/decomposeRepositoryUrl.ts"
import { useCodeTelemetry } from "../../../service/code-procedures/index.ts"
import type { FolderRepository } from "../repositories/folderRepository.ts"
import type { RepositorySelection } from "../repositories/listing/repositorySelection.ts"
import {
  getRepositoryPickerState,
  getRepositorySelectionEntry
} from "../repositories/picker/repositoryPicker.ts"
import { RepositorySelectionFlow } from "../repositories/RepositorySelectionFlow.tsx"
import { RepositorySelectionSkeleton } from "../repositories/skeletons.tsx"
import { useRepositoryPickerContext } from "../repositories/useRepositoryPickerContext.ts"
import {
  isRepositorySelectionAccepted,
  type ProjectDialogAction,
  type ProjectDialogState
} from "./projectDialogState.ts"

export interface SelectRepositoriesStepProps {
  readonly state: Extract<ProjectDialogState, { readonly step: "select_repositories" }>
  readonly dispatch: Dispatch<ProjectDialogAction>
  /** Of the project's folder: others are probably beside it. */
  readonly folderRepository?: FolderRepository | undefined
  readonly pendingProvider?: GitProvider | undefined
  readonly onLeaveApp: (provider: GitProvider) => Promise<void>
}

export function SelectRepositoriesStep({
  state,
  dispatch,
  folderRepository,
  pendingProvider,
  onLeaveApp
}: SelectRepositoriesStepProps) {
  const { trackCodeEvent } = useCodeTelemetry()
  const [first] = state.draft.repositories
  const context = useRepositoryPickerContext({
    provider: first?.provider ?? folderRepository?.provider,
    owner: first?.repoOwner ?? ownerOf(folderRepository)
  })
  if (getRepositoryPickerState(context) === "loading") return <RepositorySelectionSkeleton />

  const accept = (selection: RepositorySelection): void => {
    if (isRepositorySelectionAccepted(state, selection)) {
      trackCodeEvent(TrackingEventName.OSKA_REPO_STEP_COMPLETED, {
        repo_provider: selection.provider,
        nb_repos_selected: selection.repositories.length
      })
    }
    dispatch({ type: "repositories_selected", selection })
  }
  return (
    <RepositorySelectionFlow
      entry={getRepositorySelectionEntry(context, {
        pickedScope: state.lastScope,
        canReturnToScopes: true
      })}
      pendingProvider={pendingProvider}
      selected={state.selection}
      onSelectedChange={(selection) => dispatch({ type: "selection_changed", selection })}
      canAccept={(selection) => isRepositorySelectionAccepted(state, selection)}
      onAccept={accept}
      onScopePicked={(scope) => dispatch({ type: "scope_picked", scope })}
      onLeaveApp={onLeaveApp}
      onLeave={() => dispatch({ type: "picker_left" })}
    />
  )
}

const ownerOf = (repository: FolderRepository | undefined): string | undefined =>
  repository?.provider && repository.label.slice(0, repository.label.lastIndexOf("/"))
