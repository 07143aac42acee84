import type { Project } from "#shared/service/code/projects.ts"
import { IconCloud, IconFolder, SivoPerWordCrossfade } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { describeProject } from "./describeProject.ts"

export const ProjectPlaceIcon = ({ project }: { readonly project: Project }) =>
  project.kind === "local" ? (
    <IconFolder aria-hidden size={16} className="shrink-0" />
  ) : (
    <IconCloud aria-hidden size={16} className="shrink-0" />
  )

export function useProjectName(): (project: Project) => string {
  const t = useTranslations("Code.home")
  return (project) => describeProject(project).name ?? t("no_project")
}

/** The project's name on its button. A long one is cut, and some letters stay where there is hardly room. */
export function ReadableProjectChip({ project }: { readonly project: Project }) {
  const name = useProjectName()(project)
  return (
    <span className="max-w-max min-w-0 flex-[1_1_5em] [&_.sivo-per-word-crossfade]:truncate [&_.sivo-per-word-crossfade-unit]:truncate [&_.sivo-per-word-crossfade-unit]:align-bottom">
      <SivoPerWordCrossfade phraseKey={project.id}>{name}</SivoPerWordCrossfade>
    </span>
  )
}

interface ProjectTooltipLabelProps {
  readonly project: Project
  readonly label: string
}

/** The name of a project, and the folders of this machine that belong to it: two may have one name. */
export function ProjectTooltipLabel({ project, label }: ProjectTooltipLabelProps) {
  const folders = project.kind === "local" ? project.rootPaths : []
  if (folders.length === 0) return label
  return (
    <span className="min-w-0">
      {label}
      {folders.map((folder) => (
        <span key={folder} dir="ltr" className="block font-mono wrap-anywhere">
          {folder}
        </span>
      ))}
    </span>
  )
}
