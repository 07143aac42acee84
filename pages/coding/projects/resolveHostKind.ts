import type { Project } from "#shared/service/code/projects.ts"

/** Where a session runs: on this machine, or in a sandbox of the cloud. */
export type HostKind = "local" | "cloud-sandbox"

interface Host {
  readonly kind: string
  /** Sessions of agents can run there. */
  readonly supportsAgents: boolean
}

export interface HostPreference {
  readonly projectId: string
  /** What the user has chosen, for one project. */
  readonly pick: { readonly projectId: string; readonly hostKind: HostKind } | null
  readonly storedHostKind: HostKind | null
  readonly prefersLocalHost: boolean
  readonly hosts: readonly Host[]
  readonly requiresAgents: boolean
}

const cloud: HostKind = "cloud-sandbox"

export function resolvePreferredHostKind({
  projectId,
  pick,
  storedHostKind,
  prefersLocalHost,
  hosts,
  requiresAgents
}: HostPreference): HostKind {
  const agentHost = hosts.find(({ supportsAgents }) => supportsAgents)
  const runsAgents = (hostKind: HostKind): boolean =>
    hosts.some(({ kind, supportsAgents }) => kind === hostKind && supportsAgents)
  if (pick?.projectId === projectId && (!requiresAgents || runsAgents(pick.hostKind))) {
    return pick.hostKind
  }
  if (requiresAgents) return (agentHost?.kind as HostKind | undefined) ?? cloud
  return storedHostKind ?? (prefersLocalHost ? "local" : cloud)
}

/** The preferred place if it is there, else where the session is anyway. */
export function resolveOfferedHostKind({
  hosts,
  preferredHostKind,
  currentHostKind
}: {
  readonly hosts: readonly Pick<Host, "kind">[]
  readonly preferredHostKind: HostKind
  readonly currentHostKind?: HostKind | undefined
}): HostKind {
  const isOffered = (hostKind: HostKind | undefined): hostKind is HostKind =>
    hosts.some(({ kind }) => kind === hostKind)
  return [preferredHostKind, currentHostKind].find(isOffered) ?? cloud
}

export const isWritableProject = (project: Project): boolean =>
  project.kind === "local" || !project.isReadOnly

/** Where a new session goes: nobody can begin one in a project that they can only read. */
export const getWritableProjectSelection = ({
  selectedProject,
  defaultProject,
  projects
}: {
  readonly selectedProject?: Project | undefined
  readonly defaultProject?: Project | undefined
  readonly projects: readonly Project[]
}): Project | undefined =>
  [selectedProject, defaultProject, ...projects].find(
    (project) => project !== undefined && isWritableProject(project)
  )
