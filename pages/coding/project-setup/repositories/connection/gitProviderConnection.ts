import { useEffect } from "react"
import type { GitProvider } from "#shared/service/code/repositories/decomposeRepositoryUrl.ts"
import { codeTrpcKeys, useCodeQuery } from "../../../../service/code-procedures/index.ts"
import { queryClient } from "../../../../service/query/index.ts"
import { useConnectorFlowEndListener } from "./connectorFlowEnds.ts"

const useGitProviderConnectionStatus = (provider: GitProvider) =>
  useCodeQuery(({ gitProvider }) => gitProvider.connectionStatus.queryOptions({ provider }))

export function useIsGitProviderConnected(provider: GitProvider) {
  const { data, isPending, isError, isFetching, refetch } = useGitProviderConnectionStatus(provider)
  return {
    isConnected: data?.status === "connected",
    isPending,
    isError,
    isFetching,
    refetch: () => void refetch()
  }
}

/** The accounts of which a provider shows repositories. Without a provider nobody is asked. */
export function useListGitProviderRepositoryScopes(
  provider: GitProvider | undefined,
  enabled = true
) {
  const scopes = useCodeQuery(
    ({ gitProvider }) =>
      gitProvider.listRepositoryScopes.queryOptions({ provider: provider ?? "github" }),
    { isEnabled: enabled && provider !== undefined }
  )
  useSyncGitProviderConnectionStatus(provider, scopes.errorUpdatedAt)
  return scopes
}

/** Whoever can't list anything may not be connected any more. */
function useSyncGitProviderConnectionStatus(
  provider: GitProvider | undefined,
  /** In milliseconds since 1970; 0 when nothing has failed. */
  failedAt: number
): void {
  useEffect(() => {
    if (provider === undefined || failedAt === 0) return
    void queryClient.invalidateQueries(
      codeTrpcKeys.gitProvider.connectionStatus.queryFilter({ provider })
    )
  }, [provider, failedAt])
}

/** Reads anew what providers show when the user comes back from the browser, by a link or without one. */
export function useRefreshGitProviders(isAway: boolean): void {
  useConnectorFlowEndListener(refreshGitProviders)
  useEffect(() => {
    if (!isAway) return undefined
    window.addEventListener("focus", refreshGitProviders)
    return () => window.removeEventListener("focus", refreshGitProviders)
  }, [isAway])
}

const refreshGitProviders = (): void =>
  void queryClient.invalidateQueries(codeTrpcKeys.gitProvider.pathFilter())
