/*
 * Lists the folders of a project on this machine and lets the user add or remove them. Adding goes
 * through the system's folder dialog, then a check of the chosen folder, then either linking or a
 * question if another project has it. Removing asks first, then shortens the list of folders or,
 * for the last one, cuts the link to the cloud. While a removal runs, adding is disabled. A link
 * can give the project another id, which is reported to the parent.
 */
import { useState } from "react"
import { getLocalFolderMentionLabel } from "#shared/helpers/local-folders/index.ts"
import type { Project, SavedLink } from "#shared/service/code/projects.ts"
import {
  IconFolder,
  IconFolderPlus,
  IconXmark,
  SivoButton,
  SivoButtonTooltip,
  toast,
  useSivoConfirmDialog
} from "../../../../base/design-system/index.ts"
import { useDesktop } from "../../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { logFailure } from "../../../../base/telemetry/index.ts"
import {
  useLinkProject,
  useSetFolders,
  useUnlinkProject,
  useLinkErrorToast
} from "../../../../coding/project-setup/index.ts"
import { useResolveRoot } from "../../../../coding/projects/index.ts"
import { codeRoutes, useAppNavigationActions } from "../../../../service/navigation/index.ts"
import { ProjectContextSection } from "./ProjectContextSection.tsx"

interface ProjectLinksSectionProps {
  readonly project: Project
  /** With its first folder, a project of the cloud becomes one of this machine, and has another id. */
  readonly onLinked: (projectId: string) => void
}

/** The folders of this machine that sessions of the project work in. */
export function ProjectLinksSection({ project, onLinked }: ProjectLinksSectionProps) {
  const t = useTranslations("Code.project_links.folders")
  // Undefined outside the desktop app, where folders cannot be chosen. The button is then left
  // out, while folders that are known are still listed.
  const chooseFolder = useDesktop().desktopApi?.chooseProjectFolder
  const { isBusy, addFolder } = useAddFolder(project, onLinked)
  const removal = useRemoveFolder(project)
  const folders = project.kind === "local" ? project.rootPaths : []
  // Without folders and without a way to add one, the section would be an empty title.
  if (!chooseFolder && folders.length === 0) return null
  return (
    <ProjectContextSection title={t("title")}>
      {folders.length > 0 && (
        <ul className="flex flex-col gap-1">
          {folders.map((folder) => (
            <li key={folder} className="flex min-h-7 items-center gap-2">
              <IconFolder aria-hidden size={16} className="shrink-0 text-muted" />
              <bdi dir="ltr" title={folder} className="min-w-0 truncate font-mono text-ui-sm">
                {folder}
              </bdi>
              {removal.canRemove && (
                <SivoButton
                  variant="ghost-muted"
                  size="xs"
                  mode="icon-only"
                  icon={IconXmark}
                  isDisabled={removal.isBusy}
                  aria-label={t("remove", { folder: getLocalFolderMentionLabel(folder) })}
                  onClick={() => removal.askToRemove(folder)}
                >
                  <SivoButtonTooltip>
                    {t("remove", { folder: getLocalFolderMentionLabel(folder) })}
                  </SivoButtonTooltip>
                </SivoButton>
              )}
            </li>
          ))}
        </ul>
      )}
      {chooseFolder && (
        <AddLocalFolderButton
          isBusy={isBusy}
          isDisabled={removal.isBusy}
          onAdd={() => void addFolder(chooseFolder)}
        />
      )}
    </ProjectContextSection>
  )
}

interface AddLocalFolderButtonProps {
  readonly isBusy: boolean
  readonly isDisabled: boolean
  readonly onAdd: () => void
}

function AddLocalFolderButton({ isBusy, isDisabled, onAdd }: AddLocalFolderButtonProps) {
  const t = useTranslations("Code.project_links.folders")
  return (
    <SivoButton
      variant="dashed"
      size="xs"
      icon={IconFolderPlus}
      isLoading={isBusy}
      isDisabled={isDisabled}
      onClick={onAdd}
      className="self-start"
    >
      {t("add")}
    </SivoButton>
  )
}

/**
 * Holds the steps of adding a folder. The busy flag spans the system's dialog, the check and the
 * linking, and it also guards against a second start.
 */
function useAddFolder(project: Project, onLinked: (projectId: string) => void) {
  const t = useTranslations("Code.project_links")
  const resolveRoot = useResolveRoot()
  const { mutateAsync: linkProject } = useLinkProject()
  const { confirm } = useSivoConfirmDialog()
  const showLinkError = useLinkErrorToast()
  const { push } = useAppNavigationActions()
  const [isBusy, setIsBusy] = useState(false)

  // This sets the flag itself because it also runs outside addFolder, from the confirmation and
  // from the retry of the error toast. It deals with its own errors, so the catch in addFolder is
  // left with those of choosing and checking.
  const link = async (rootPath: string): Promise<void> => {
    setIsBusy(true)
    try {
      const input = { rootPath, projectId: project.id, projectName: project.name }
      const { link: made } = await linkProject(input)
      // A cloud project gets a new id with its first folder, and the parent has to follow it. A
      // further folder that leaves the id as it was needs no navigation.
      if (made.projectId !== project.id) onLinked(made.projectId)
    } catch (error) {
      showLinkError(error, () => void link(rootPath))
    }
    setIsBusy(false)
  }
  /** A folder is in one project only. */
  const askAboutTaken = ({ projectId, projectName, directoryPath, canMove }: SavedLink): void => {
    // The folder can move here if its link allows it and this project is in the cloud or linked to
    // it. For a purely local project, with cloudProjectId null, canTake is false even when canMove
    // is true, and the dialog offers to go to the other project.
    const canTake = canMove && (project.kind === "cloud" || project.cloudProjectId !== null)
    confirm({
      title: t("already_linked.title", { projectName }),
      description: canTake
        ? t("folders.move_description", { name: project.name })
        : t("already_linked.only_there"),
      confirm: canTake
        ? { label: t("folders.move"), onClick: () => void link(directoryPath) }
        : {
            label: t("already_linked.go_there", { projectName }),
            onClick: () => push(codeRoutes.project({ projectId }))
          }
    })
  }
  // The chooser is passed in, since it exists only on the desktop and the caller has checked for
  // it.
  const addFolder = async (choose: () => Promise<string | null>): Promise<void> => {
    // The dialog of the system stands there already.
    if (isBusy) return
    setIsBusy(true)
    try {
      const chosen = await choose()
      // Null means that the dialog was cancelled. That is no error, so nothing is shown, and the
      // finally block still clears the flag.
      if (chosen === null) return
      const { eligible, root, savedLink } = await resolveRoot({
        rootPath: chosen,
        readOnly: true
      })
      if (!eligible || !root) {
        toast.error(t("entry.unavailable"))
        return
      }
      const { directoryPath } = root
      // A saved link to this same project is no conflict and goes on to link. Only another
      // project's claim leads to the question, and then nothing is linked until the user confirms.
      // The path used is that of the resolved root, which may differ from the chosen one.
      if (savedLink && savedLink.projectId !== project.id) askAboutTaken(savedLink)
      else await link(directoryPath)
    } catch (error) {
      logFailure("A folder could not be added", { error })
      toast.error(t("entry.unavailable"))
    } finally {
      setIsBusy(false)
    }
  }
  return { isBusy, addFolder }
}

/**
 * Chooses between two mutations that share one error toast and one busy state. What is removed is
 * the project's hold on the folder, by a new list of folders or by unlinking.
 */
function useRemoveFolder(project: Project) {
  const t = useTranslations("Code.project_links.folders")
  const { confirm } = useSivoConfirmDialog()
  const onError = (): void => void toast.error(t("remove_failed"))
  const setting = useSetFolders({ onError })
  const unlinking = useUnlinkProject({ onError })
  const isLocal = project.kind === "local"
  // True for exactly one folder. It selects both the wording of the question and the mutation that
  // follows.
  const isLast = isLocal && project.rootPaths.length === 1

  return {
    isBusy: setting.isPending || unlinking.isPending,
    /** A project that is nothing but its folder goes as a whole. */
    canRemove: isLocal && !(isLast && project.cloudProjectId === null),
    askToRemove(directoryPath: string): void {
      // The list offers removal for local projects only; the check also narrows the type, so that
      // rootPaths can be read below.
      if (!isLocal) return
      const { id: projectId, rootPaths } = project
      confirm({
        title: t("remove_title", { folder: getLocalFolderMentionLabel(directoryPath) }),
        description: t(isLast ? "unlink_description" : "remove_description"),
        confirm: {
          label: t("confirm_remove"),
          onClick() {
            // From /a and /b, removing /a sends the list with /b alone. With /a as the single
            // folder the list would be empty, so the project is unlinked instead.
            const others = rootPaths.filter((folder) => folder !== directoryPath)
            if (isLast) unlinking.mutate({ projectId, directoryPath })
            else setting.mutate({ projectId, rootPaths: others })
          }
        }
      })
    }
  }
}
