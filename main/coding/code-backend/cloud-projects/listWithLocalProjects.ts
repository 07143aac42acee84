import type { CloudProject, LocalProject, Project } from "#shared/service/code/projects.ts"
import { RefusalDetails } from "#shared/service/procedures.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { cloudErrorToProcedureError } from "../contract/cloudCalls.ts"
import type { OwnedLocalProject } from "../local/LocalBackend.ts"
import type { LocalProjectRoutes } from "../local/LocalCode.ts"
import { backingCloudProjectId } from "../local/projects/ownedLocalProject.ts"
import { cloudProjectOf, type ProjectsPage } from "./CloudProjects.ts"
import { adoptBackings, retireBackings } from "./reconcileBackings.ts"

export interface ListedLocalProjects {
  readonly projects: readonly OwnedLocalProject[]
  readonly localProjects: Pick<LocalProjectRoutes, "list" | "retireCloud" | "setCloud">
  readonly owner: string | null
}

type LoadCloudProject = (id: string) => Promise<Project>

const logger = getLogger("code-backend")

/** A project of this machine as pages have it, always under its own id. */
export const localProjectJSON = (
  project: OwnedLocalProject,
  cloudProject: CloudProject | null
): LocalProject => ({
  kind: "local",
  id: project.id,
  name: project.name,
  rootPaths: [...project.rootPaths],
  cloudProjectId: backingCloudProjectId(project),
  cloudProject
})

/**
 * One page of all projects. Those of this machine stand on the first one, with the cloud projects behind
 * them, which show nowhere else.
 */
export async function listWithLocalProjects(
  cloud: PromiseSettledResult<ProjectsPage>,
  local: ListedLocalProjects,
  isFirstPage: boolean,
  loadCloudProject: LoadCloudProject,
  signal: AbortSignal
): Promise<ProjectsPage> {
  if (cloud.status === "rejected") {
    if (!isFirstPage || local.projects.length === 0) throw cloud.reason
    logger.warn("Failed to list cloud projects; returning local projects", {
      error: cloud.reason,
      route: "projects.list",
      source: "cloud"
    })
    const items = local.projects.map((project) => localProjectJSON(project, null))
    return { items, nextCursor: null }
  }
  const { items } = cloud.value
  const backingIds = new Set(local.projects.map(backingCloudProjectId))
  const others = items.filter(({ id }) => !backingIds.has(id))
  if (!isFirstPage) return { ...cloud.value, items: others }
  const known = new Map(items.map((project) => [project.id, project]))
  const load = async (id: string): Promise<Project> => known.get(id) ?? loadCloudProject(id)
  return { ...cloud.value, items: [...(await withBackings(local, load, signal)), ...others] }
}

/** The projects with what the cloud says of them now. What has changed there is noted here. */
export async function withBackings(
  { projects, localProjects, owner }: ListedLocalProjects,
  load: LoadCloudProject,
  signal: AbortSignal
): Promise<LocalProject[]> {
  const reached = new Map<string, CloudProject>()
  const gone: string[] = []
  await Promise.all(
    projects.map(async ({ cloud }) => {
      if (cloud?.state !== "backed") return
      const { projectId } = cloud
      try {
        const project = cloudProjectOf(await load(projectId))
        if (project) reached.set(projectId, project)
      } catch (error) {
        signal.throwIfAborted()
        // The cloud also hides what belongs to others: only the owner knows that it is gone.
        if (isGone(error) && owner !== null && cloud.owner === owner) gone.push(projectId)
      }
    })
  )
  const current = gone.length > 0 ? await retireBackings(localProjects, gone, projects) : projects
  if (owner !== null) await adoptBackings(localProjects, current, new Set(reached.keys()), owner)
  return current.map((project) => {
    const id = backingCloudProjectId(project)
    return localProjectJSON(project, (id !== null && reached.get(id)) || null)
  })
}

/** Said by the cloud itself, and not by something on the way there. */
function isGone(error: unknown): boolean {
  const { code, cause } = cloudErrorToProcedureError(error)
  return code === "NOT_FOUND" && cause instanceof RefusalDetails
}
