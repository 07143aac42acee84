import type { Project } from "#shared/service/code/projects.ts"
import { useCodeQuery } from "../../../service/code-procedures/index.ts"

/** People change branches elsewhere. It is asked for again when they come back to the window. */
const staleTime = 30_000

export interface ProjectBranchProps {
  readonly project: Project
  /** Somebody may see it. */
  readonly isNear: boolean
}

/** The branch that the project's main folder is on, or the one that its repository begins with. */
export function ProjectBranch({ project, isNear }: ProjectBranchProps) {
  const rootPath = project.kind === "local" ? project.rootPaths[0] : undefined
  const { data } = useCodeQuery(
    ({ projectLinks }) =>
      projectLinks.resolveRoot.queryOptions({ rootPath: rootPath ?? "", readOnly: true }),
    { isEnabled: isNear && rootPath !== undefined, staleTime }
  )
  const branch =
    project.kind === "cloud" ? findDefaultBranch(project) : data?.root?.git?.currentBranch
  if (!branch) return null
  return (
    <span dir="ltr" title={branch} className="block max-w-24 truncate font-mono font-normal">
      {branch}
    </span>
  )
}

function findDefaultBranch({ repositories }: Extract<Project, { kind: "cloud" }>) {
  const [first] = repositories
  return first && "defaultBranch" in first ? first.defaultBranch : undefined
}
