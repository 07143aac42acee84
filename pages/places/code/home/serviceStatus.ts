import type { Project } from "#shared/service/code/projects.ts"
import type { GitProvider } from "#shared/service/code/repositories/decomposeRepositoryUrl.ts"
import type { SessionArtifact } from "#shared/service/code/sideWork.ts"
import { getProjectRepoDrafts } from "../../../coding/projects/index.ts"
import { useCodeQuery } from "../../../service/code-procedures/index.ts"

const REFRESH_MS = 5 * 60_000

interface ReadOptions {
  readonly enabled?: boolean
}

/** Whether a place of repositories has trouble. Nothing is known of it as long as it can't be read. */
export function useGitProviderServiceStatus(
  provider: GitProvider,
  { enabled = true }: ReadOptions = {}
) {
  const { data } = useCodeQuery(
    ({ gitProvider }) => gitProvider.serviceStatus.queryOptions({ provider }),
    { isEnabled: enabled, staleTime: REFRESH_MS, getNextReadMs: () => REFRESH_MS }
  )
  const activeIncidentIds = data?.activeIncidentIds ?? []
  return {
    hasIncident: activeIncidentIds.length > 0,
    activeIncidentIds,
    statusPageUrl: data?.statusPageUrl
  }
}

/** Whether the coding service itself has trouble. */
export function useIncidentStatus({ enabled = true }: ReadOptions = {}) {
  const { data } = useCodeQuery(({ incident }) => incident.status.queryOptions(), {
    isEnabled: enabled,
    getNextReadMs: () => REFRESH_MS
  })
  return { activeIncidents: data?.activeIncidents ?? [], statusPageUrl: data?.statusPageUrl }
}

export interface GitProviderUser {
  readonly project: Project | undefined
  readonly sessionArtifacts?: readonly Pick<SessionArtifact, "provider">[]
}

/** Whether a session or its project has to do with that place. */
export const usesGitProvider = (
  provider: GitProvider,
  { project, sessionArtifacts = [] }: GitProviderUser
): boolean =>
  sessionArtifacts.some((artifact) => artifact.provider === provider) ||
  (project !== undefined &&
    getProjectRepoDrafts(project).some((repository) => repository.provider === provider))
