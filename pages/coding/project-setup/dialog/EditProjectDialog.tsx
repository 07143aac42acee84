/*
 * Edits one project in a dialog that moves between a form, a choice of repositories and a deletion
 * step, all steered by one reducer. The outer component owns the two mutations and decides when
 * the dialog may close; the inner one holds the state as it was on opening and as it is now.
 * Saving sends the difference between the two drafts, and the answer goes into the query cache.
 * When the user leaves the app for a provider, both states are kept, so that a later opening can
 * go on from there.
 */
import { useMutation } from "@tanstack/react-query"
import { useEffect, useReducer, useState } from "react"
import type { Project } from "#shared/service/code/projects.ts"
import {
  SivoButton,
  SivoDialog,
  SivoDialogContent,
  toast
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { useCodeTRPCClient } from "../../../service/code-procedures/index.ts"
import { useIsLoaded } from "../../../service/kept/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { projectDialogClasses, ProjectDialogTitle } from "../../pieces/index.ts"
import {
  setProjectInCache,
  cloudProjectOf,
  getProjectRepoDrafts,
  readTypedInstructions
} from "../../projects/index.ts"
import { useFolderRepository } from "../repositories/folderRepository.ts"
import { DangerousAreaStep } from "./DangerousAreaStep.tsx"
import { keptEdits } from "./keptEdits.ts"
import {
  openRepositoryPicker,
  reduceProjectDialog,
  type ProjectDialogDraft,
  type ProjectDialogState
} from "./projectDialogState.ts"
import { ProjectForm } from "./ProjectForm.tsx"
import { SelectRepositoriesStep } from "./SelectRepositoriesStep.tsx"
import { useDeleteProject } from "./useDeleteProject.ts"

export interface EditProjectDialogProps {
  readonly project: Project
  readonly isOpen: boolean
  readonly onOpenChange: (isOpen: boolean) => void
  readonly onDeleted: () => void
  /** Begins with the choice of repositories, and shows the rest after it. */
  readonly opensPicker?: boolean
}

/** Changes what a project is made of, or deletes it. */
export function EditProjectDialog({
  project,
  isOpen,
  onOpenChange,
  onDeleted,
  opensPicker = false
}: EditProjectDialogProps) {
  const edits = keptEdits(useAuthenticatedSession().session)
  // The inner component reads the kept edits once, in its first render, so the dialog stays shut
  // until they are loaded.
  const isLoaded = useIsLoaded(edits)
  const change = useChangeProject()
  const deletion = useDeleteProject()
  // What fails has to find all that was entered, and what succeeds somebody to lead on.
  const isBusy = change.isPending || deletion.isPending
  // Runs after a save or a deletion as well as on giving up, so the next opening begins from the
  // project and not from old edits.
  const close = (): void => {
    edits.forget(project.id)
    onOpenChange(false)
  }
  // A wish to open is ignored, since the owner sets `isOpen`; a wish to close is ignored while a
  // mutation runs.
  return (
    <SivoDialog open={isOpen && isLoaded} onOpenChange={(opens) => opens || isBusy || close()}>
      <SivoDialogContent size="lg" aria-describedby={undefined} className={projectDialogClasses}>
        <EditedProject
          project={project}
          change={change}
          deletion={deletion}
          onClose={close}
          onDeleted={onDeleted}
          opensPicker={opensPicker}
        />
      </SivoDialogContent>
    </SivoDialog>
  )
}

interface EditedProjectProps extends Pick<EditProjectDialogProps, "project" | "onDeleted"> {
  /**
   * Both mutations come from the outer component, which needs their `isPending` to hold the dialog
   * open.
   */
  readonly change: ReturnType<typeof useChangeProject>
  readonly deletion: ReturnType<typeof useDeleteProject>
  readonly opensPicker: boolean
  readonly onClose: () => void
}

function EditedProject({
  project,
  change,
  deletion,
  onClose,
  onDeleted,
  opensPicker
}: EditedProjectProps) {
  const t = useTranslations("Code.edit_project_dialog")
  const edits = keptEdits(useAuthenticatedSession().session)
  // Held in state to keep the first reading, because this component writes newer edits under the
  // same id later.
  const [kept] = useState(() => edits.read(project.id))
  // What others change meanwhile is no change of this dialog.
  const [opened] = useState(() => kept?.opened ?? openForm(project))
  // Kept state wins over `opensPicker`: who comes back finds the step and the draft that were
  // left.
  const [state, dispatch] = useReducer(
    reduceProjectDialog,
    opened,
    (form) => kept?.state ?? (opensPicker ? openRepositoryPicker(form) : form)
  )
  // Set when the user leaves for a provider, or from the start if the kept edits name one. From
  // then on the effect below writes each change of the state; before that, nothing is kept.
  const [leftFor, setLeftFor] = useState(kept?.provider)
  useEffect(() => {
    if (leftFor) edits.write(project.id, { opened, state, provider: leftFor })
  }, [edits, project.id, opened, state, leftFor])
  // Looks at the first folder alone. A project of the cloud passes undefined.
  const ofFolder = useFolderRepository(project.kind === "local" ? project.rootPaths[0] : undefined)

  if (state.step === "dangerous_area") {
    return (
      <DangerousAreaStep
        project={project}
        onBack={() => dispatch({ type: "went_back" })}
        onDelete={() =>
          deletion.mutate(project, {
            // Closing comes first, so the kept edits are forgotten before the caller leads on from
            // the deleted project.
            onSuccess() {
              onClose()
              onDeleted()
            }
          })
        }
        isDeleting={deletion.isPending}
      />
    )
  }
  return (
    <>
      <ProjectDialogTitle>
        {t(state.step === "select_repositories" ? "repositories_title" : "title")}
      </ProjectDialogTitle>
      {state.step === "select_repositories" && (
        <SelectRepositoriesStep
          state={state}
          dispatch={dispatch}
          folderRepository={ofFolder}
          pendingProvider={kept?.provider}
          onLeaveApp={(provider) => {
            setLeftFor(provider)
            // Not left to the effect, which runs after the next render and so too late for the
            // `settled()` that follows.
            edits.write(project.id, { opened, state, provider })
            return edits.settled()
          }}
        />
      )}
      {state.step === "form" && (
        <ProjectForm
          draft={state.draft}
          dispatch={dispatch}
          hasCloudFields={cloudProjectOf(project) !== null}
          isSaving={change.isPending}
          saveLabel={t("actions.save")}
          onSave={() =>
            change.mutate(
              { id: project.id, before: opened.draft, draft: state.draft },
              { onSuccess: onClose }
            )
          }
          actions={
            <SivoButton
              variant="ghost"
              isDisabled={change.isPending}
              onClick={() => dispatch({ type: "danger_entered" })}
              className="me-auto text-danger"
            >
              {t("actions.delete")}
            </SivoButton>
          }
        />
      )}
    </>
  )
}

interface ProjectChange {
  readonly id: string
  /**
   * The draft from the opening, not the project as it is now. Compared with the latter, a change
   * made elsewhere would look like one made here, and be undone by saving.
   */
  readonly before: ProjectDialogDraft
  readonly draft: ProjectDialogDraft
}

function useChangeProject() {
  const t = useTranslations("Code.edit_project_dialog")
  const { projects } = useCodeTRPCClient()
  return useMutation(
    {
      mutationFn: ({ id, before, draft }: ProjectChange) =>
        projects.update.mutate({ id, ...findChanges(before, draft) }),
      // Runs before the `onSuccess` given to `mutate`, so the cache has the changed project by the
      // time the dialog closes.
      onSuccess: (changed) => setProjectInCache(queryClient, changed),
      // Failure does not close the dialog, so the draft is still there for another attempt.
      onError: () => void toast.error(t("failed"))
    },
    queryClient
  )
}

/**
 * Its draft is also the baseline that `findChanges` compares with, so it has to hold the values as
 * the project has them.
 */
function openForm(project: Project): ProjectDialogState {
  return {
    step: "form",
    cameFrom: null,
    draft: {
      name: project.name,
      instructions: readTypedInstructions(project),
      repositories: [...getProjectRepoDrafts(project)]
    },
    autoName: "",
    lastScope: null
  }
}

/** Only these are sent: somebody else may have changed the others meanwhile. */
function findChanges(before: ProjectDialogDraft, draft: ProjectDialogDraft) {
  const { name, instructions = "", repositories } = draft
  // If just the instructions differ, the update carries the id and the instructions. A name that
  // gained spaces at its ends equals the old one once trimmed, and is left out.
  return {
    ...(name.trim() !== before.name && { name: name.trim() }),
    ...(instructions !== before.instructions && { instructions }),
    ...(addressesOf(draft) !== addressesOf(before) && { repositories })
  }
}

/**
 * Order counts: [a, b] turned into [b, a] is a change and sends the whole list. The line break
 * keeps neighbouring addresses from running together.
 */
const addressesOf = ({ repositories }: ProjectDialogDraft): string =>
  repositories.map(({ repoUrl }) => repoUrl).join("\n")
