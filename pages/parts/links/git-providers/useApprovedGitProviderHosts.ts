import { useQueries } from "@tanstack/react-query"
import {
  repositoryProviders,
  useOptionalCodeTRPC,
  type GitProvider,
  type GitProviderConnectionStatus
} from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"

/** In the order of the providers; undefined for one that is not known yet. */
export function useGitProviderConnectionStatuses(
  providers: readonly GitProvider[]
): readonly (GitProviderConnectionStatus | undefined)[] {
  const procedures = useOptionalCodeTRPC()
  const reads = useQueries(
    {
      queries: procedures
        ? providers.map((provider) =>
            procedures.gitProvider.connectionStatus.queryOptions({ provider })
          )
        : []
    },
    queryClient
  )
  return providers.map((_, index) => reads[index]?.data)
}

/** For each provider that the user is connected with, the host on which that holds. */
export function useApprovedGitProviderHosts(): Readonly<Partial<Record<GitProvider, string>>> {
  const statuses = useGitProviderConnectionStatuses(repositoryProviders)
  return Object.fromEntries(
    repositoryProviders.flatMap((provider, index) => {
      const { status, approvedHost } = statuses[index] ?? {}
      return status === "connected" && approvedHost ? [[provider, approvedHost]] : []
    })
  )
}
