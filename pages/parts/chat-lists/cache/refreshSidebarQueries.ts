import { hashKey, type Query, type QueryClient, type QueryKey } from "@tanstack/react-query"
import { procedureUtils } from "../../../service/query/index.ts"

/** Changes that move chats between the lists. A list that is read meanwhile may lack them. */
const sidebarMutations: ReadonlySet<string> = new Set(
  [
    procedureUtils.project.addChat.mutationKey(),
    procedureUtils.project.removeChat.mutationKey(),
    procedureUtils.chat.setPinned.mutationKey(),
    procedureUtils.project.updateOneById.mutationKey()
  ].map((key) => hashKey(key))
)

export const getPendingSidebarMutationCount = (queryClient: QueryClient): number =>
  queryClient.isMutating({
    predicate: ({ options: { mutationKey } }) =>
      mutationKey !== undefined && sidebarMutations.has(hashKey(mutationKey))
  })

/** What is read again once the last of those changes is over. */
const queuedQueryKeys = new Map<QueryClient, QueryKey[]>()

/** Lets the service's copies replace the page's, now or as soon as no change is under way. */
export function invalidateSidebarQueries(
  queryClient: QueryClient,
  queryKeys: readonly QueryKey[]
): void {
  for (const queryKey of queryKeys) {
    void queryClient.invalidateQueries({ queryKey, refetchType: "none" })
  }
  if (getPendingSidebarMutationCount(queryClient) === 0) {
    void refreshSidebarQueries(queryClient, queryKeys, { cancelRefetch: false })
    return
  }
  const queued = queuedQueryKeys.get(queryClient)
  if (queued) {
    queued.push(...queryKeys)
    return
  }
  const batch = [...queryKeys]
  queuedQueryKeys.set(queryClient, batch)
  const stop = queryClient.getMutationCache().subscribe(() => {
    if (getPendingSidebarMutationCount(queryClient) > 0) return
    stop()
    queuedQueryKeys.delete(queryClient)
    void refreshSidebarQueries(queryClient, batch, { cancelRefetch: true })
  })
}

export async function refreshSidebarQueries(
  queryClient: QueryClient,
  queryKeys: readonly QueryKey[],
  { cancelRefetch }: { readonly cancelRefetch: boolean }
): Promise<void> {
  const cache = queryClient.getQueryCache()
  const matching = new Set(queryKeys.flatMap((queryKey) => cache.findAll({ queryKey })))
  const isFirstLoad = (query: Query): boolean =>
    matching.has(query) && query.state.data === undefined && query.state.fetchStatus === "fetching"

  // A refetch replaces those that have data; a first load would go on with its old answer.
  if (cancelRefetch && [...matching].some(isFirstLoad)) {
    await queryClient.cancelQueries({ predicate: isFirstLoad })
    if (getPendingSidebarMutationCount(queryClient) > 0) {
      invalidateSidebarQueries(queryClient, queryKeys)
      return
    }
  }
  await queryClient.invalidateQueries(
    { predicate: (query) => matching.has(query), refetchType: "active" },
    { cancelRefetch }
  )
}
