import type { CloudProject, Project, RepositoryDraft } from "#shared/service/code/projects.ts"
import { isCloudProjectRepository } from "#shared/service/code/repositories/normalizeRepoUrl.ts"

/** What the cloud knows of the project. Null for one that is only on this machine. */
export const cloudProjectOf = (project: Project): CloudProject | null =>
  project.kind === "cloud" ? project : project.cloudProject

/** Puts the cloud's record back where `cloudProjectOf` found it. */
export const withCloudProject = (project: Project, cloudProject: CloudProject): Project =>
  project.kind === "cloud" ? cloudProject : { ...project, cloudProject }

/** Repositories of the cloud, and folders of somebody's machine. */
export const projectRepositories = (project: Project): CloudProject["repositories"] =>
  cloudProjectOf(project)?.repositories ?? []

/** The project's repositories, as a form changes them. */
export const getProjectRepoDrafts = (project: Project): readonly RepositoryDraft[] =>
  projectRepositories(project)
    .filter(isCloudProjectRepository)
    .map(({ repoUrl, provider, repoId, repoOwner, repoName, defaultBranch }) => ({
      repoUrl,
      provider,
      repoId,
      repoOwner,
      repoName,
      defaultBranch
    }))

/** What can be changed of a project in the cloud. */
export type CloudProjectChange = Partial<
  Pick<CloudProject, "name" | "instructions" | "repositories">
>
const changeableFields = ["name", "instructions", "repositories"] as const

const getTouchedProjectFields = (change: CloudProjectChange) =>
  changeableFields.filter((field) => change[field] !== undefined)

/**
 * Takes from another copy what a change was about, and leaves the rest: of two changes on their way, the
 * answer to one must not undo the other.
 */
export function mergeTouchedCloudFields(
  currentProject: Project,
  touchedFieldSource: Project,
  variables: CloudProjectChange
): Project {
  const current = cloudProjectOf(currentProject)
  const source = cloudProjectOf(touchedFieldSource)
  if (!source) return currentProject
  if (!current) return touchedFieldSource
  const touched = getTouchedProjectFields(variables).map((field) => [field, source[field]])
  return withCloudProject(currentProject, { ...current, ...Object.fromEntries(touched) })
}
