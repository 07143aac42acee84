/*
 * Decides which parts of a project's context are shown, from two questions: may the user change
 * the project, and is its cloud side known. Folders need the first, repositories the second, and
 * instructions can be edited or only read accordingly. A local project without a known cloud side
 * gets placeholders while it is being read, or else the section that connects it or tries again.
 */
import type { Project } from "#shared/service/code/projects.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import {
  isWritableProject,
  cloudProjectOf,
  readInstructions
} from "../../../../coding/projects/index.ts"
import {
  ProjectInstructions,
  ProjectInstructionsUpdateFormSkeleton
} from "../instructions/ProjectInstructions.tsx"
import { CloudSideSection } from "./CloudSideSection.tsx"
import { ProjectContextSection } from "./ProjectContextSection.tsx"
import { ProjectLinksSection } from "./ProjectLinksSection.tsx"
import {
  ProjectRepositoriesSection,
  ProjectRepositoriesSectionPlaceholder
} from "./ProjectRepositoriesSection.tsx"

interface ProjectContextProps {
  readonly project: Project
  /** The cloud has not told of its side yet. */
  readonly isReading: boolean
  readonly onLinked: (projectId: string) => void
  readonly onAddRepositories: () => void
}

/** What all sessions of a project work with. */
export function ProjectContext({
  project,
  isReading,
  onLinked,
  onAddRepositories
}: ProjectContextProps) {
  const canChange = isWritableProject(project)
  const hasCloudSide = cloudProjectOf(project) !== null
  // Take a local project with a cloudProjectId but no cloud data. While isReading is true it shows
  // placeholders. Once reading has ended in an error, it shows the section with the retry button.
  // With a null cloudProjectId there is nothing to wait for, so that section appears at once.
  return (
    <div className="flex flex-col gap-6 py-4">
      {canChange && <ProjectLinksSection project={project} onLinked={onLinked} />}
      {hasCloudSide && (
        <>
          <ProjectRepositoriesSection
            project={project}
            onAdd={canChange ? onAddRepositories : undefined}
          />
          {canChange ? (
            <ProjectInstructions project={project} />
          ) : (
            <OthersProjectInstructions project={project} />
          )}
        </>
      )}
      {!hasCloudSide &&
        project.kind === "local" &&
        (isReading && project.cloudProjectId !== null ? (
          <>
            <ProjectRepositoriesSectionPlaceholder />
            <ProjectInstructionsUpdateFormSkeleton />
          </>
        ) : (
          <CloudSideSection project={project} onLinked={onLinked} />
        ))}
    </div>
  )
}

function OthersProjectInstructions({ project }: Pick<ProjectContextProps, "project">) {
  const t = useTranslations("Code")
  // An empty text counts as no instructions and gives way to the fallback. Line breaks in a real
  // text are kept by the paragraph's styling.
  const instructions = readInstructions(project)
  return (
    <ProjectContextSection title={t("project_dialogs.form.project_instructions")}>
      <p dir="auto" className="text-ui-sm wrap-anywhere whitespace-pre-wrap">
        {instructions || t("project.context.no_instructions")}
      </p>
    </ProjectContextSection>
  )
}
