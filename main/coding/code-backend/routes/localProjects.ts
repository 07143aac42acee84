import type { OwnedLocalProject } from "../local/LocalBackend.ts"
import type { LocalProjectRoutes } from "../local/LocalCode.ts"
import { backingCloudProjectId, localProjectById } from "../local/projects/ownedLocalProject.ts"

/** None also when the projects of this machine can't be read. */
export async function findLocalProject(
  runningBackend: { readonly localProjects: Pick<LocalProjectRoutes, "list"> } | null,
  projectId: string
): Promise<OwnedLocalProject | undefined> {
  const projects = await runningBackend?.localProjects.list().catch(() => null)
  return projects ? localProjectById(projects, projectId) : undefined
}

/** The cloud knows nothing of it. */
export const isLocalOnlyProject = (project: OwnedLocalProject | undefined): boolean =>
  project !== undefined && backingCloudProjectId(project) === null
