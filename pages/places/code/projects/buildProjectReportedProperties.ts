/** What tells the kinds of projects apart. */
export type CodeProject =
  | { readonly kind: "cloud" }
  /** In a folder of this machine; the same project may be in the cloud too. */
  | { readonly kind: "local"; readonly cloudProjectId: string | null }

export type ProjectKind = "cloud" | "local_unlinked" | "local_linked"

export function getProjectKind(project: CodeProject): ProjectKind {
  if (project.kind === "cloud") return "cloud"
  return project.cloudProjectId === null ? "local_unlinked" : "local_linked"
}

export interface ProjectList {
  readonly projects: readonly CodeProject[]
  readonly hasMoreProjects: boolean
}

/** What usage events tell of a list of projects. */
export function buildProjectReportedProperties({ projects, hasMoreProjects }: ProjectList) {
  const kinds = projects.map(getProjectKind)
  const count = (kind: ProjectKind) => kinds.filter((other) => other === kind).length
  return {
    nb_cloud_projects: count("cloud"),
    nb_local_unlinked_projects: count("local_unlinked"),
    nb_local_linked_projects: count("local_linked"),
    has_more_projects: hasMoreProjects
  }
}
