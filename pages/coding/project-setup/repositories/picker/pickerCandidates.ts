import type { Project } from "#shared/service/code/projects.ts"
import { projectContainsRepo } from "#shared/service/code/repositories/normalizeRepoUrl.ts"
import { cloudProjectOf, getProjectRepoDrafts } from "../../../projects/index.ts"

export interface LinkCandidate {
  readonly projectId: string
  readonly name: string
  readonly recommended: boolean
}

/** Existing projects that a folder with this remote can join. The first one is the best guess. */
export function pickerCandidates({
  projects,
  githubRepoUrl
}: {
  readonly projects: readonly Project[]
  readonly githubRepoUrl: string
}): readonly LinkCandidate[] {
  return projects
    .filter((project) => projectCanLink(project, githubRepoUrl))
    .toSorted(
      (one, other) =>
        getProjectRepoDrafts(one).length - getProjectRepoDrafts(other).length ||
        one.name.localeCompare(other.name)
    )
    .map(({ id, name }) => ({ projectId: id, name, recommended: false }))
}

/** The user may change it, and it works with the repository already, or with none yet. */
export function projectCanLink(
  project: Project,
  githubRepoUrl: string | null | undefined
): boolean {
  const cloudProject = cloudProjectOf(project)
  if (!githubRepoUrl || !cloudProject || cloudProject.isDefault || cloudProject.isReadOnly) {
    return false
  }
  const hasNone = getProjectRepoDrafts(project).length === 0
  return hasNone || projectContainsRepo(cloudProject, githubRepoUrl)
}
