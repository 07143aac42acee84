/*
 * Shows a project as its pattern or as a folder. `ProjectIcon` looks up the kind of icon and the
 * repositories, and passes them on with the look to `ProjectIconGraphic`, which decides. The
 * pattern needs both the kind "avatar" and at least one repository; everything else ends at the
 * folder.
 */
import type { CSSProperties } from "react"
import type { CloudProject, Project } from "#shared/service/code/projects.ts"
import { cn, IconFolder, type IconComponent } from "../../../base/design-system/index.ts"
import { useProjectIcon, type ProjectIconKind } from "../projectIcon.ts"
import { projectRepositories } from "../projectRecords.ts"
import { ProjectAvatar } from "./ProjectAvatar.tsx"

/**
 * `className` reaches whichever of the two is drawn. The folder's class, style and component have
 * no effect while the pattern is shown.
 */
interface LookProps {
  readonly className?: string | undefined
  readonly folderClassName?: string | undefined
  readonly folderStyle?: CSSProperties | undefined
  /** Such as an open one. */
  readonly folder?: IconComponent | undefined
}

export interface ProjectIconProps extends LookProps {
  readonly project: Project
}

/** The project as its user wants to see it. */
export const ProjectIcon = ({ project, ...look }: ProjectIconProps) => (
  <ProjectIconGraphic
    {...look}
    kind={useProjectIcon(project).kind}
    repositories={projectRepositories(project)}
  />
)

/**
 * The kind and the repositories arrive as plain values, so the choice between the two pictures
 * needs no hook.
 */
interface ProjectIconGraphicProps extends LookProps {
  readonly kind: ProjectIconKind
  readonly repositories: CloudProject["repositories"]
}

/** Without a repository all patterns would be the same one: then it is a folder. */
const ProjectIconGraphic = ({
  kind,
  repositories,
  className,
  folderClassName,
  folderStyle,
  folder: Folder = IconFolder
}: ProjectIconGraphicProps) =>
  kind === "avatar" && repositories.length > 0 ? (
    <ProjectAvatar repositories={repositories} className={cn("size-4", className)} />
  ) : (
    <Folder
      aria-hidden
      size={16}
      className={cn("shrink-0", className, folderClassName)}
      {...(folderStyle && { style: folderStyle })}
    />
  )
