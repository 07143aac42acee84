/*
 * Brings this machine's records of cloud projects in line with what the cloud has just answered.
 * Retiring comes first and gives back a new list, which adopting then goes through. Both log a
 * failure and carry on, so a listing still gets its projects.
 */
import { getLogger } from "../../../base/telemetry/index.ts"
import type { OwnedLocalProject } from "../local/LocalBackend.ts"
import type { LocalProjectRoutes } from "../local/LocalCode.ts"

const logger = getLogger("code-backend")

/** Forgets cloud projects that are gone. Gives the listed projects as they are afterwards. */
export async function retireBackings(
  localProjects: Pick<LocalProjectRoutes, "list" | "retireCloud">,
  cloudProjectIds: readonly string[],
  projects: readonly OwnedLocalProject[]
): Promise<readonly OwnedLocalProject[]> {
  try {
    // One at a time: a failure leaves the ids before it retired, and the list goes back as it came
    // in.
    for (const id of cloudProjectIds) await localProjects.retireCloud(id)
    // The new listing holds all projects, but the caller may have asked about only some of them.
    const listed = new Set(projects.map(({ id }) => id))
    return (await localProjects.list()).filter(({ id }) => listed.has(id))
  } catch (error) {
    logger.warn("Failed to retire the backing of a gone cloud project", {
      error,
      cloudProjectIds,
      source: "local"
    })
    return projects
  }
}

/** Cloud projects without an owner are the account's that reaches them. */
export async function adoptBackings(
  localProjects: Pick<LocalProjectRoutes, "setCloud">,
  projects: readonly OwnedLocalProject[],
  reached: ReadonlySet<string>,
  owner: string
): Promise<void> {
  try {
    for (const { id, cloud } of projects) {
      // A backing that names an owner is left alone, whoever reaches it.
      const isOurs = cloud?.state === "backed" && !cloud.owner && reached.has(cloud.projectId)
      if (isOurs) await localProjects.setCloud(id, cloud.projectId, owner)
    }
  } catch (error) {
    logger.warn("Failed to give a cloud backing its account", { error, source: "local" })
  }
}
