import { keepPreviousData, useInfiniteQuery } from "@tanstack/react-query"
import type { z } from "zod"
import type { CodeContract } from "#shared/service/code/routes/codeContract.ts"
import { useCodeTRPC, type CodeProcedures } from "../../../../service/code-procedures/index.ts"
import { queryClient } from "../../../../service/query/index.ts"
import type { RepositoryTarget } from "../picker/repositoryPicker.ts"
import type { ProviderRepository } from "./repositorySelection.ts"

/** Whose repositories a provider lists. */
export type RepositorySource = z.input<
  CodeContract["gitProvider"]["listRepositories"]["input"]
>["source"]
type RepositoryPage = z.output<CodeContract["gitProvider"]["listRepositories"]["output"]>

const PAGE_SIZE = 50

export const toRepositorySource = (target: RepositoryTarget): RepositorySource => {
  if (target.kind === "unscoped") return { provider: target.provider }
  const { provider, ref } = target.scope
  return { provider, scope: { provider, ref } }
}

const listOptions = ({ gitProvider }: CodeProcedures, source: RepositorySource, searchQuery = "") =>
  gitProvider.listRepositories.infiniteQueryOptions(
    { source, limit: PAGE_SIZE, ...(searchQuery && { searchQuery }) },
    { getNextPageParam: ({ nextCursor }) => nextCursor ?? undefined }
  )

/** Page by page. While another search is on its way, the one before stays. */
export function useGitProviderRepositories(source: RepositorySource, searchQuery: string) {
  const query = useInfiniteQuery(
    {
      ...listOptions(useCodeTRPC(), source, searchQuery.trim()),
      placeholderData: keepPreviousData,
      select: selectListing
    },
    queryClient
  )
  // Whole, the query tells only of what somebody has asked it for.
  return { query, listing: { isPending: query.isPending, ...(query.data ?? emptyListing) } }
}

interface RepositoryListing extends Pick<
  RepositoryPage,
  "ssoAuthorization" | "isReconnectRequired"
> {
  readonly repositories: readonly ProviderRepository[]
}

const emptyListing: RepositoryListing = { repositories: [] }

/** A repository that came in between two reads stands on two pages. */
function selectListing({
  pages
}: {
  readonly pages: readonly RepositoryPage[]
}): RepositoryListing {
  const repositories = pages.flatMap((page) => page.repositories)
  return {
    repositories: [...new Map(repositories.map((each) => [each.fullName, each])).values()],
    ssoAuthorization: pages.find((page) => page.ssoAuthorization)?.ssoAuthorization,
    isReconnectRequired: pages.some((page) => page.isReconnectRequired)
  }
}

/** Of all there are, whatever is being searched. Null until the first page has come. */
export function useGitProviderRepositoryCount(source: RepositorySource): number | null {
  const { data } = useInfiniteQuery(listOptions(useCodeTRPC(), source), queryClient)
  return data?.pages[0]?.totalCount ?? null
}
