import type { Project, ResolvedRoot } from "#shared/service/code/projects.ts"
import { logFailure } from "../../../base/telemetry/index.ts"
import { pickerCandidates, projectCanLink } from "../repositories/picker/pickerCandidates.ts"

/** The project that a folder belongs to, or should. */
export interface LinkTarget {
  readonly project: Pick<Project, "id" | "name">
  /** False when the folder is a part of it already. */
  readonly needsLink: boolean
}

export type FolderMatch =
  | { readonly status: "target"; readonly target: LinkTarget }
  | { readonly status: "no-matching-project" }
  /** The projects could not be read. */
  | { readonly status: "unknown" }

export async function resolveFolderMatch(
  { root, savedLink }: Pick<ResolvedRoot, "root" | "savedLink">,
  selectedProject: Pick<Project, "id">,
  readAllProjects: () => Promise<readonly Project[]>
): Promise<FolderMatch> {
  let projects: readonly Project[]
  try {
    projects = await readAllProjects()
  } catch (error) {
    logFailure("A folder was compared with no project", { error })
    return { status: "unknown" }
  }
  const linked = savedLink && projects.find(({ id }) => id === savedLink.projectId)
  const target = linked
    ? { project: linked, needsLink: false }
    : derivedLinkTarget({
        projects,
        githubRepoUrl: root?.git?.githubRepoUrl,
        selectedProjectId: selectedProject.id
      })
  return target ? { status: "target", target } : { status: "no-matching-project" }
}

/** The selected project if it can have the folder, else the one that has the folder's repository most to itself. */
function derivedLinkTarget({
  projects,
  githubRepoUrl,
  selectedProjectId
}: {
  readonly projects: readonly Project[]
  readonly githubRepoUrl: string | null | undefined
  readonly selectedProjectId: string
}): LinkTarget | null {
  const selected = projects.find(({ id }) => id === selectedProjectId)
  if (selected && projectCanLink(selected, githubRepoUrl)) {
    return { project: selected, needsLink: true }
  }
  const [first] = githubRepoUrl ? pickerCandidates({ projects, githubRepoUrl }) : []
  return first ? { project: { id: first.projectId, name: first.name }, needsLink: true } : null
}
