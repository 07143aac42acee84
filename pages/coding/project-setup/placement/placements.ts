import type { Project } from "#shared/service/code/projects.ts"
import type { HostKind } from "../../projects/index.ts"

/** Where a new session works. */
export interface Placement {
  readonly hostKind: HostKind
  /** On a branch of its own, beside the project's files. */
  readonly worktree: boolean
}

const here: Placement = { hostKind: "local", worktree: false }
const inWorktree: Placement = { hostKind: "local", worktree: true }
const inCloud: Placement = { hostKind: "cloud-sandbox", worktree: false }

export const DESKTOP_PLACEMENTS: readonly Placement[] = [here, inWorktree, inCloud]
export const DESKTOP_LOCAL_ONLY_PLACEMENTS: readonly Placement[] = [here, inWorktree]
/** Without a project, there is no repository to branch from. */
export const DESKTOP_PROJECTLESS_PLACEMENTS: readonly Placement[] = [here, inCloud]

interface Host {
  readonly kind: string
}

/** What a session of the project can choose from. Some of it needs a link between folder and cloud first. */
export function desktopPlacements(
  project: Project | undefined,
  hosts: readonly Host[]
): readonly Placement[] {
  const isOffered = ({ hostKind }: Placement): boolean =>
    hosts.some(({ kind }) => kind === hostKind)
  if (project?.kind === "cloud" && project.isDefault) {
    return hosts.length === 0
      ? DESKTOP_PROJECTLESS_PLACEMENTS
      : DESKTOP_PROJECTLESS_PLACEMENTS.filter(isOffered)
  }
  return isOnlyOnThisMachine(project) && !isOffered(inCloud)
    ? DESKTOP_LOCAL_ONLY_PLACEMENTS
    : DESKTOP_PLACEMENTS
}

/** The cloud knows a folder only through a project of its own. */
export const isOnlyOnThisMachine = (
  project: Project | undefined
): project is Extract<Project, { kind: "local" }> =>
  project?.kind === "local" && project.cloudProjectId === null
