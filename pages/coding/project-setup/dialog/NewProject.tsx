import { useMutation } from "@tanstack/react-query"
import { useRef } from "react"
import type { Project, ResolvedRoot } from "#shared/service/code/projects.ts"
import type { GitProvider } from "#shared/service/code/repositories/decomposeRepositoryUrl.ts"
import { SivoButton, toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { useCodeTRPCClient } from "../../../service/code-procedures/index.ts"
import { codeRoutes, useAppNavigationActions } from "../../../service/navigation/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { ProjectDialogTitle } from "../../pieces/index.ts"
import {
  addProjectToCache,
  ProjectCreationStarted,
  useSelectedProjectId
} from "../../projects/index.ts"
import { invalidateProjectsAfterLinkChange } from "../placement/projectLinkMutations.ts"
import {
  connectMarks,
  markGitProviderConnectPending,
  usePendingConnectProvider
} from "../repositories/connection/connectMarks.ts"
import { folderRepository, useResolvedRoot } from "../repositories/folderRepository.ts"
import { RepositorySelectionSkeleton } from "../repositories/skeletons.tsx"
import { createProject } from "./createProject.ts"
import { FolderField } from "./FolderField.tsx"
import type { ProjectDialogDraft } from "./projectDialogState.ts"
import { ProjectForm } from "./ProjectForm.tsx"
import { SelectRepositoriesStep } from "./SelectRepositoriesStep.tsx"
import { StartStep } from "./StartStep.tsx"
import { NEW_PROJECT, newProjects, useKeptDialogState } from "./useKeptDialogState.ts"

/** What follows once there is a project. */
export interface ProjectDialogCompletion {
  readonly type: "open_session_composer" | "return_to_caller"
  readonly onCreated?: (project: Project) => void
}

export interface NewProjectProps {
  readonly completion: ProjectDialogCompletion
  /** Asks for a folder of this machine, and gives null for none. Null where pages can't reach it. */
  readonly chooseFolder: (() => Promise<string | null>) | null
  readonly onClose: () => void
}

export function NewProject({ completion, chooseFolder, onClose }: NewProjectProps) {
  const t = useTranslations("Code.create_project_dialog")
  const { session } = useAuthenticatedSession()
  const [state, dispatch] = useKeptDialogState()
  const { draft } = state
  const root = useResolvedRoot(draft.rootPath)
  const ofFolder = root.data?.root && folderRepository(root.data.root)
  const obstacle = useFolderObstacle(draft, root.data)
  const pendingProvider = usePendingConnectProvider()
  const finish = useCompletion(completion, onClose)
  const client = useCodeTRPCClient()
  const creation = useMutation(
    {
      mutationFn: (complete: ProjectDialogDraft) => createProject(client, complete, ofFolder),
      onSuccess: (project) => addProjectToCache(queryClient, project),
      onError() {
        toast.error(t("failed"))
        // The dialog may have been closed meanwhile, in good faith.
        newProjects(session).write(NEW_PROJECT, state)
      },
      // Also after a failure: only the answer may have been lost.
      onSettled: () => void invalidateProjectsAfterLinkChange(queryClient)
    },
    queryClient
  )

  const isChoosing = useRef(false)
  const selectFolder = async (): Promise<void> => {
    // The dialog of the system stands there already.
    if (!chooseFolder || isChoosing.current) return
    isChoosing.current = true
    try {
      const rootPath = await chooseFolder()
      if (rootPath !== null) dispatch({ type: "folder_selected", rootPath })
    } catch (error) {
      logFailure("No folder could be chosen", { error })
      toast.error(t("folder_failed"))
    } finally {
      isChoosing.current = false
    }
  }
  const leaveApp = (provider: GitProvider): Promise<void> =>
    markGitProviderConnectPending(provider, connectMarks(session))

  const title = state.step === "select_repositories" ? "repositories_title" : "title"
  return (
    <>
      <ProjectCreationStarted source="code_home" step={state.step} productType="code" />
      <ProjectDialogTitle>{t(title)}</ProjectDialogTitle>
      {state.step === "start" && (
        <StartStep
          chooseFolder={chooseFolder && (() => void selectFolder())}
          chooseRepositories={() => dispatch({ type: "picker_opened" })}
        />
      )}
      {state.step === "select_repositories" &&
        (draft.rootPath !== undefined && root.isPending ? (
          <RepositorySelectionSkeleton />
        ) : (
          <SelectRepositoriesStep
            state={state}
            dispatch={dispatch}
            folderRepository={ofFolder}
            pendingProvider={pendingProvider}
            onLeaveApp={leaveApp}
          />
        ))}
      {state.step === "form" && (
        <ProjectForm
          draft={draft}
          dispatch={dispatch}
          hasCloudFields
          folder={
            chooseFolder && (
              <FolderField
                rootPath={draft.rootPath}
                repository={ofFolder}
                onChoose={() => void selectFolder()}
                onRemove={() => dispatch({ type: "folder_removed" })}
              />
            )
          }
          obstacle={obstacle}
          // Made before the folder is read, the project would miss the folder's repository.
          isSaving={creation.isPending || root.isLoading}
          saveLabel={t("create")}
          onSave={() => creation.mutate(draft, { onSuccess: finish })}
          actions={
            <SivoButton
              variant="soft"
              isDisabled={creation.isPending}
              onClick={() => dispatch({ type: "went_back" })}
              className="me-auto"
            >
              {t("back")}
            </SivoButton>
          }
        />
      )}
    </>
  )
}

function useCompletion({ type, onCreated }: ProjectDialogCompletion, onClose: () => void) {
  const { selectProject } = useSelectedProjectId()
  const { push } = useAppNavigationActions()
  return (project: Project): void => {
    onCreated?.(project)
    onClose()
    if (type === "return_to_caller") return
    selectProject(project.id)
    push(codeRoutes.home())
  }
}

/** Why the folder can't be part of a new project. */
function useFolderObstacle(
  { rootPath, repositories, instructions }: ProjectDialogDraft,
  resolved: ResolvedRoot | undefined
): string | undefined {
  const t = useTranslations("Code.create_project_dialog")
  if (rootPath === undefined || !resolved) return undefined
  if (!resolved.eligible) return t("folder_gone")
  const { root, savedLink } = resolved
  // A folder within a checkout can be a project of its own, but the cloud has the whole one.
  const isWhole = root?.directoryPath === rootPath
  const needsCloud = repositories.length > 0 || Boolean(instructions?.trim())
  return savedLink && (isWhole || needsCloud)
    ? t("folder_taken", { project: savedLink.projectName })
    : undefined
}
