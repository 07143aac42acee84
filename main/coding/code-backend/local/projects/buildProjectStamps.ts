/*
 * Turns the listed projects into lookups between session stamps and project ids, in both
 * directions. They work on the projects as passed in, so a later change needs a new set of stamps.
 */
import type { ProjectStamp } from "#shared/desktop/agent-runtime/sessions.ts"
import { stampedProjectId, type ProjectStamps } from "../../../agent-runtime/index.ts"
import type { OwnedLocalProject } from "../LocalBackend.ts"
import { backingCloudProjectId } from "./ownedLocalProject.ts"

export interface LocalProjectStamps extends ProjectStamps {
  readonly projectIds: ReadonlySet<string>
  /** Whose projects these are. */
  readonly account: string | null
}

/** Places sessions in the listed projects by their stamps. */
export function buildProjectStamps(
  projects: readonly OwnedLocalProject[],
  account: string | null,
  projectlessProjectId: () => Promise<string | undefined>
): LocalProjectStamps {
  // Two kinds of nothing matter below: null is a listed project without a visible cloud project,
  // undefined one that is not listed.
  const cloudIds = new Map(projects.map((project) => [project.id, backingCloudProjectId(project)]))
  const stampable = projects.map(({ id }) => {
    const projectId = cloudIds.get(id)
    return { id, cloud: projectId ? { projectId } : null }
  })
  return {
    account,
    projectIds: new Set(cloudIds.keys()),
    projectIdOf: (stamp) => stampedProjectId(stampable, stamp),
    stampsOf(projectId) {
      const cloudId = cloudIds.get(projectId)
      if (cloudId === undefined) return []
      const own: ProjectStamp = { kind: "local", id: projectId }
      // A backed project also claims sessions stamped with its cloud id.
      return cloudId === null ? [own] : [own, { kind: "cloud", id: cloudId }]
    },
    projectlessProjectId
  }
}
