/*
 * Decides where sessions of a project can run: what this machine offers, whether worktrees make
 * sense, and which hosts a local project gets. Doubts are settled by falling back and not by
 * failing: a failed lookup of the projectless id gives "unavailable", a failed inspection counts
 * as a repository, and a failed cloud listing leaves the local host alone.
 */
import type { hostRoutes } from "#shared/service/code/routes/hosts.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import type { CodeRequestContext } from "../contract/CodeRequestContext.ts"
import { localCodeInTime } from "../contract/localCodeInTime.ts"
import type { AnswerOf } from "../contract/operations.ts"
import type { OwnedLocalProject } from "../local/LocalBackend.ts"
import type { LocalCode } from "../local/LocalCode.ts"
import { cloudBackableRoot } from "./ensureCloudProject.ts"

type Hosts = AnswerOf<(typeof hostRoutes)["list"]>
type LocalCapability = "unavailable" | "worktree" | "projectless"

export const LOCAL_HOST_KIND = "local"

const logger = getLogger("code-backend")

/** What sessions of a project can do on this machine. */
export async function localCapabilities(
  ctx: Pick<CodeRequestContext, "localCodeProvider">,
  projectId: string | undefined,
  localProject: OwnedLocalProject | undefined
): Promise<LocalCapability> {
  // Asked first, so that the backend is not waited for where coding is not allowed.
  if (!(await ctx.localCodeProvider.canOfferLocalHost())) return "unavailable"
  // Without a project there is nothing to look up, so this too is answered before the backend is
  // needed.
  if (projectId === undefined) return "worktree"
  const localCode = await localCodeInTime(ctx)
  if (!localCode) return "unavailable"
  const own = localProjectCapabilities(localProject)
  if (own !== "unavailable") return own
  // After a failure this is null, which equals no project id, so the answer becomes "unavailable".
  const projectlessId = await localCode.projectlessProjectId().catch(() => null)
  return projectId === projectlessId ? "projectless" : "unavailable"
}

const localProjectCapabilities = (project: OwnedLocalProject | undefined): LocalCapability =>
  project && project.rootPaths.length > 0 ? "worktree" : "unavailable"

/** Only a repository can have copies. In doubt its user may try, and hears what git says. */
export async function isRepository(
  { projectLinks }: Pick<LocalCode, "projectLinks">,
  { rootPaths }: Pick<OwnedLocalProject, "rootPaths">
): Promise<boolean> {
  // The project must have at least one folder, as the first is taken unchecked.
  const inspected = await projectLinks.inspectRoot({ rootPath: rootPaths[0]! }).catch(() => null)
  // Only a root that was found and has no git gives false.
  return !inspected?.root || inspected.root.git !== undefined
}

/** Where sessions of a project of this machine can run. The cloud's hosts come along when its folder can go there. */
export async function localOnlyProjectHosts(
  localCode: Pick<LocalCode, "projectLinks">,
  project: OwnedLocalProject,
  listCloudHosts: () => Promise<Hosts>,
  signal: AbortSignal
): Promise<Hosts> {
  const localOnly = { currentHostKind: LOCAL_HOST_KIND, hosts: [] }
  try {
    // Without a root that the cloud can back, its hosts are not even asked for.
    if (!(await cloudBackableRoot(localCode, project))) return localOnly
    // The local kind comes after the spread, so it replaces the one that the cloud names.
    return { ...(await listCloudHosts()), currentHostKind: LOCAL_HOST_KIND }
  } catch (error) {
    // Nobody waits for the answer any more, so this is no failure of the cloud to log.
    if (signal.aborted) throw error
    logger.warn("Failed to list cloud hosts; offering local only", {
      error,
      route: "hosts.list",
      source: "cloud"
    })
    return localOnly
  }
}
