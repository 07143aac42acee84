/*
 * Lays out the page of a resolved project: heading, composer, and below them the sessions, with a
 * second tab for context unless it is the cloud's default project. The edit dialog is shared,
 * since the heading's button and the context tab's wish to add repositories both set the same
 * state, which also decides whether the dialog opens its picker. Linking a folder can start from
 * the composer or from the context tab, and both end in the same handler, which takes the draft
 * along to the project's new id.
 */
import { useState } from "react"
import type { Project } from "#shared/service/code/projects.ts"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import {
  IconPencil,
  SivoButton,
  SivoTabs,
  SivoTabsContent,
  SivoTabsList,
  SivoTabsTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { NewSessionComposer } from "../../../coding/composer/index.ts"
import {
  useOskaConfigGuard,
  useShowProviderCredentialsError
} from "../../../coding/failures/index.ts"
import { LateEditProjectDialog, useHasKeptEdit } from "../../../coding/project-setup/index.ts"
import { isWritableProject } from "../../../coding/projects/index.ts"
import { ProjectHead } from "../../../parts/landing/index.ts"
import { codeRoutes, useAppNavigationActions } from "../../../service/navigation/index.ts"
import { PageHeader } from "../../../service/routes/index.ts"
import { useProjectName } from "../home/ProjectChip.tsx"
import { ServiceIncidents } from "../home/ServiceIncidents.tsx"
import { ProjectContext } from "./context/ProjectContext.tsx"
import { ProjectIconPicker } from "./overview/ProjectIconPicker.tsx"
import { ProjectOverview } from "./overview/ProjectOverview.tsx"
import { ProjectPageFrame } from "./ProjectPageFrame.tsx"
import { SessionsList } from "./sessions/SessionsList.tsx"
import { useMoveDraftToProject } from "./useMoveDraftToProject.ts"
import { useNewSessionStartsInProject } from "./useNewSessionStartsInProject.ts"

interface ProjectPageContentProps {
  readonly project: Project
}

/** A project: a composer for its next session, all that it has, and what they work with. */
export function ProjectPageContent({
  project,
  isReading
}: ProjectPageContentProps & {
  /** Only what lists know of the project is there yet. */
  readonly isReading: boolean
}) {
  const t = useTranslations("Code.project")
  const { replace } = useAppNavigationActions()
  const moveDraft = useMoveDraftToProject()
  // Undefined means that nothing was chosen since mounting, null that the dialog was closed. Only
  // the first lets a kept edit open the dialog.
  const [chosen, setEdited] = useState<"project" | "repositories" | null>()
  // Whoever comes back from the browser finds the dialog as it was.
  const wasEditing = useHasKeptEdit(project.id)
  // With a kept edit and no choice yet this is "project", so the dialog opens by itself. After
  // closing, chosen is null and stays null here, even if the kept edit is still reported.
  const edited = chosen === undefined && wasEditing ? "project" : chosen
  const isDefault = project.kind === "cloud" && project.isDefault
  // The hook has to run on each render, so the default project is expressed as undefined and not
  // by skipping the call.
  useNewSessionStartsInProject(isDefault ? undefined : project.id)

  /** Folder and cloud have found each other, and their project may be another one now. */
  const openLinked = (projectId: string): void => {
    // The draft is moved before the address changes, because the page for the new id mounts its
    // own composer. With an unchanged id there is nothing to move.
    if (projectId !== project.id) moveDraft(projectId)
    replace(codeRoutes.project({ projectId }))
  }
  // The dialog is mounted only while something is edited, so each opening starts with fresh state.
  // After deletion the address is replaced, not pushed, so that going back does not lead to the
  // deleted project.
  return (
    <ProjectPageFrame
      head={<Heading project={project} onEdit={() => setEdited("project")} />}
      composer={<Composer project={project} onProjectLinked={openLinked} />}
    >
      {isDefault ? (
        <SessionsList projectId={project.id} canBegin={isWritableProject(project)} />
      ) : (
        <SivoTabs aria-label={t("tabs.name")} defaultValue="sessions">
          <SivoTabsList>
            <SivoTabsTrigger value="sessions">{t("tabs.sessions")}</SivoTabsTrigger>
            <SivoTabsTrigger value="context">{t("tabs.context")}</SivoTabsTrigger>
          </SivoTabsList>
          <SivoTabsContent value="sessions" className="pt-2 outline-none">
            <SessionsList projectId={project.id} canBegin={isWritableProject(project)} />
          </SivoTabsContent>
          <SivoTabsContent value="context" className="pt-2 outline-none">
            <ProjectContext
              project={project}
              isReading={isReading}
              onLinked={openLinked}
              onAddRepositories={() => setEdited("repositories")}
            />
          </SivoTabsContent>
        </SivoTabs>
      )}
      {edited && (
        <LateEditProjectDialog
          isOpen
          project={project}
          opensPicker={edited === "repositories"}
          onOpenChange={(isOpen) => isOpen || setEdited(null)}
          onDeleted={() => replace(codeRoutes.home())}
        />
      )}
    </ProjectPageFrame>
  )
}

interface HeadingProps extends ProjectPageContentProps {
  readonly onEdit: () => void
}

function Heading({ project, onEdit }: HeadingProps) {
  const t = useTranslations("Code.project")
  // The hook returns a function that names a project, hence the two calls.
  const name = useProjectName()(project)
  // The default project of the cloud offers no editing even to those who may write to it. A local
  // project needs only to be writable.
  const canEdit = isWritableProject(project) && !(project.kind === "cloud" && project.isDefault)
  return (
    <>
      <PageHeader>
        <span dir="auto" title={name} className="min-w-0 truncate text-ui-sm font-medium">
          {name}
        </span>
      </PageHeader>
      <ProjectHead
        icon={<ProjectIconPicker project={project} />}
        name={name}
        actions={
          canEdit && (
            <SivoButton variant="secondary" icon={IconPencil} onClick={onEdit}>
              {t("edit")}
            </SivoButton>
          )
        }
      >
        <ProjectOverview project={project} />
      </ProjectHead>
    </>
  )
}

interface ComposerProps extends ProjectPageContentProps {
  readonly onProjectLinked: (projectId: string) => void
}

function Composer({ project, onProjectLinked }: ComposerProps) {
  const t = useTranslations("Code.project")
  const { push } = useAppNavigationActions()
  const canReadSettings = useOskaConfigGuard()
  const showMissingKey = useShowProviderCredentialsError()
  // This return has to stay below the hooks, whose number and order must not change when a project
  // turns from writable to read-only.
  if (!isWritableProject(project)) {
    return <p className="px-hang text-ui-sm text-muted">{t("read_only_description")}</p>
  }
  // A started session is pushed, so going back returns to this page. Its address is built from the
  // session's own projectId, which need not be the id of the project shown here.
  return (
    <>
      <NewSessionComposer
        projectId={project.id}
        draftProjectId={project.id}
        onSubmitAttempt={canReadSettings}
        onStart={({ projectId, id }: CodeSession) =>
          push(codeRoutes.session({ projectId, sessionId: id }))
        }
        onCreated={() => {}}
        onFailed={(_session, error) => showMissingKey(error)}
        onProjectLinked={onProjectLinked}
      />
      <ServiceIncidents project={project} />
    </>
  )
}
