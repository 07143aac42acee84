import { useMemo } from "react"
import { createGitProviderHosts } from "#shared/service/code/repositories/createGitProviderHosts.ts"
import type { GitProvider } from "#shared/service/code/repositories/decomposeRepositoryUrl.ts"
import { useApprovedGitProviderHosts } from "../../../../parts/links/index.ts"

/** Which provider a host belongs to, as far as the user is connected with it. */
export function useGitProviderHosts(): ReadonlyMap<string, GitProvider> {
  const { github, gitlab } = useApprovedGitProviderHosts()
  return useMemo(
    () =>
      createGitProviderHosts({
        ...(github !== undefined && { github: [github] }),
        ...(gitlab !== undefined && { gitlab: [gitlab] })
      }),
    [github, gitlab]
  )
}
