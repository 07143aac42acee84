import { isInsideFolder } from "../../../base/paths/index.ts"

export interface ExpandedProject {
  readonly projectId: string
  /** Every folder in which its sessions may run. */
  readonly projectCwds: readonly string[]
}

/** The project whose folder lies closest around another one, within its repository. */
export function mostSpecificProjectId(
  projects: readonly ExpandedProject[],
  cwd: string,
  repositoryRoot: string
): string | undefined {
  let best: { readonly projectId: string; readonly length: number } | undefined
  for (const { projectId, projectCwds } of projects) {
    for (const folder of projectCwds) {
      if (!isInsideFolder(folder, cwd) || !isInsideFolder(repositoryRoot, folder)) continue
      if (!best || folder.length > best.length) best = { projectId, length: folder.length }
    }
  }
  return best?.projectId
}
