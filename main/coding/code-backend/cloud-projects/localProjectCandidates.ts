/*
 * Builds the choice of cloud projects for a folder on this machine. The folder, a page of cloud
 * projects and this machine's projects are read side by side, then the page is filtered and sorted
 * in memory. Only that one page is sorted, so a recommended project on a later page doesn't move
 * up to the first.
 */
import type { CloudProject, SavedLink } from "#shared/service/code/projects.ts"
import { projectContainsRepo } from "#shared/service/code/repositories/normalizeRepoUrl.ts"
import type { LocalCode } from "../local/LocalCode.ts"
import { backingCloudProjectId } from "../local/projects/ownedLocalProject.ts"
import { cloudProjectOf, listPage, type CloudProjects, type CloudRequest } from "./CloudProjects.ts"
import { inspectEligibleRoot } from "./inspectEligibleRoot.ts"

export interface LinkCandidate {
  readonly projectId: string
  readonly name: string
  /** It has the folder's repository. */
  readonly recommended: boolean
}

/** Cloud projects that a folder can be linked with, the recommended ones first. */
export function localProjectCandidates({
  projects,
  githubRepoUrl,
  backingIds
}: {
  readonly projects: readonly CloudProject[]
  /**
   * Without it nothing is recommended, and the names alone give the order.
   */
  readonly githubRepoUrl: string | undefined
  /** Of those that have a project on this machine. */
  readonly backingIds: ReadonlySet<string>
}): LinkCandidate[] {
  // A recommended b against a plain a gives 1 - 0 = 1, which puts b first. Equals give 0, and then
  // the names decide.
  return projects
    .filter((project) => canBackLocalProject(project) && !backingIds.has(project.id))
    .map((project) => ({
      projectId: project.id,
      name: project.name,
      recommended: githubRepoUrl !== undefined && projectContainsRepo(project, githubRepoUrl)
    }))
    .toSorted(
      (a, b) => Number(b.recommended) - Number(a.recommended) || a.name.localeCompare(b.name)
    )
}

/** Sessions without a project stay where they are, and what others share can't be changed. */
const canBackLocalProject = ({ isDefault, isReadOnly }: CloudProject): boolean =>
  !isDefault && !isReadOnly

/** One page of the choice for a folder. */
export async function loadLinkPicker(
  cloudProjects: CloudProjects,
  request: CloudRequest,
  localCode: Pick<LocalCode, "localProjects" | "projectLinks">,
  { rootPath, cursor }: { readonly rootPath: string; readonly cursor?: string | null | undefined }
): Promise<{
  readonly candidates: {
    readonly items: LinkCandidate[]
    readonly nextCursor: string | null
  }
  readonly savedLink?: SavedLink
}> {
  const getLinks = () => localCode.projectLinks
  // None of the three needs another's answer. A folder that is refused fails the whole call.
  const [{ projectLinks, root }, page, localProjects] = await Promise.all([
    inspectEligibleRoot(getLinks, request, rootPath),
    listPage(cloudProjects, request, { cursor }),
    localCode.localProjects.list()
  ])
  // Asked by the path that the inspection gave, not by the one that came in, so it has to wait for
  // the root.
  const savedLink = await projectLinks.savedLink(root.directoryPath)
  // Filtering comes after paging: a page can end up short or empty while its cursor still leads
  // on.
  const items = localProjectCandidates({
    projects: page.items.flatMap((project) => cloudProjectOf(project) ?? []),
    githubRepoUrl: root.git?.githubRepoUrl,
    backingIds: new Set(localProjects.flatMap((project) => backingCloudProjectId(project) ?? []))
  })
  return {
    candidates: { items, nextCursor: page.nextCursor },
    ...(savedLink && { savedLink })
  }
}
