/*
 * Reads the connector of each repository provider with a query of its own and folds the results
 * into one state. The ids are mapped from REPOSITORY_PROVIDERS, the reads come back in the order
 * of the ids, and the result pairs provider and read again by index, so all three must keep the
 * same order.
 */
import { useQueries } from "@tanstack/react-query"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import {
  REPOSITORY_PROVIDERS,
  type GitProvider
} from "#shared/service/code/repositories/decomposeRepositoryUrl.ts"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"

/** By which the service's connectors for the providers are found. They stand in no list. */
export const GIT_PROVIDER_CONNECTOR_NAMES: Readonly<Record<GitProvider, string>> = {
  github: "github_app",
  gitlab: "gitlab_app"
}
const GIT_PROVIDER_CONNECTOR_IDS = REPOSITORY_PROVIDERS.map(
  (provider) => GIT_PROVIDER_CONNECTOR_NAMES[provider]
)

export interface GitProviderIntegrations {
  readonly byProvider: Readonly<Partial<Record<GitProvider, Connector>>>
  readonly isPending: boolean
  readonly isError: boolean
  readonly isFetching: boolean
  readonly refetch: () => void
}

/** With what people sign in to the providers. */
export function useGitProviderIntegrations(): GitProviderIntegrations {
  const reads = useQueries(
    {
      queries: GIT_PROVIDER_CONNECTOR_IDS.map((connectorId) =>
        procedureUtils.integrations.connectorDetail.queryOptions({ connectorId })
      )
    },
    queryClient
  )
  // The flags speak for the providers together. If GitHub's connector is read and GitLab's first
  // read fails, `byProvider.github` is set, `byProvider.gitlab` is undefined and `isError` is
  // true.
  return {
    byProvider: Object.fromEntries(
      REPOSITORY_PROVIDERS.map((provider, index) => [provider, reads[index]?.data])
    ),
    isPending: reads.some(({ isPending }) => isPending),
    isError: reads.some(({ isError }) => isError),
    isFetching: reads.some(({ isFetching }) => isFetching),
    refetch: () => reads.forEach((read) => void read.refetch())
  }
}
