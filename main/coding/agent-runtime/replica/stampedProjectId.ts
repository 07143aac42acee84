import type { ProjectStamp } from "#shared/desktop/agent-runtime/sessions.ts"

/** A project of this machine, with the one in the cloud that it is linked to. */
export interface StampableProject {
  readonly id: string
  readonly cloud?: { readonly projectId: string } | null | undefined
}

/** The project that a session's stamp names, as far as it is listed. */
export function stampedProjectId(
  projects: readonly StampableProject[],
  stamp: ProjectStamp | undefined
): string | undefined {
  if (!stamp?.id) return undefined
  const { id, kind } = stamp
  return projects.find(
    (project) =>
      (kind === "local" && project.id === id) ||
      (kind === "cloud" && project.cloud?.projectId === id)
  )?.id
}
