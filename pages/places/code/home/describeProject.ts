import type { Project } from "#shared/service/code/projects.ts"
import { getProjectRepoDrafts } from "../../../coding/projects/index.ts"

export interface ProjectDescription {
  /** Null for sessions without a project: each language has its own words for those. */
  readonly name: string | null
  /** The main folder, or the repositories. Empty where there are none. */
  readonly places: readonly string[]
}

export function describeProject(project: Project): ProjectDescription {
  if (project.kind === "local") return { name: project.name, places: project.rootPaths.slice(0, 1) }
  if (project.isDefault) return { name: null, places: [] }
  const repositories = getProjectRepoDrafts(project)
  return {
    name: project.name,
    places: repositories.map(({ repoOwner, repoName }) => `${repoOwner}/${repoName}`)
  }
}
