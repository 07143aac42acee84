import type { AppServerLocalProject } from "#shared/desktop/agent-runtime/projects.ts"
import type { ProjectStamp } from "#shared/desktop/agent-runtime/sessions.ts"
import type { OwnedLocalProject } from "../LocalBackend.ts"

/**
 * The project as an account may see it: of another account's cloud project not even the id. One that has
 * no owner yet is everybody's, until an account reaches it in the cloud.
 */
export function ownedLocalProject(
  { id, name, rootPaths, cloud }: AppServerLocalProject,
  account: string | null
): OwnedLocalProject {
  if (!cloud) return { id, name, rootPaths }
  const { projectId, owner } = cloud
  if (owner != null && owner !== account) {
    return { id, name, rootPaths, cloud: { state: "other_account" } }
  }
  return { id, name, rootPaths, cloud: { state: "backed", projectId, owner: owner ?? undefined } }
}

export const ownedLocalProjects = (
  projects: readonly AppServerLocalProject[],
  account: string | null
): readonly OwnedLocalProject[] => projects.map((project) => ownedLocalProject(project, account))

/** The cloud project behind one of this machine, if the account has it. */
export const backingCloudProjectId = ({ cloud }: Pick<OwnedLocalProject, "cloud">): string | null =>
  cloud?.state === "backed" ? cloud.projectId : null

/** By its own id, or by that of the cloud project behind it. */
export const localProjectById = (
  projects: readonly OwnedLocalProject[],
  projectId: string
): OwnedLocalProject | undefined =>
  projects.find(({ id }) => id === projectId) ??
  projects.find((project) => backingCloudProjectId(project) === projectId)

/** How a session of the project is marked. What is not of this machine is of the cloud. */
export function sessionProject(
  projects: readonly OwnedLocalProject[],
  projectId: string
): ProjectStamp {
  const project = localProjectById(projects, projectId)
  return project ? { kind: "local", id: project.id } : { kind: "cloud", id: projectId }
}
