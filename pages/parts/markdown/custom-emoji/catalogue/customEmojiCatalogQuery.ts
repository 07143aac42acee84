/*
 * Sets up the query for a workspace's emoji catalogue. One rule judges errors for both the quick
 * retries and the slow polling after them, so an error that is not worth repeating stops both. The
 * hook adds when to run and which client to use.
 */
import { useQuery, type QueryClient } from "@tanstack/react-query"
import { isRetryableHttpStatus } from "#shared/helpers/retry/index.ts"
import type { CustomEmojiCatalogResponse } from "#shared/records/custom-emoji/index.ts"
import { queryClient as pageQueryClient } from "../../../../service/query/index.ts"
import { CustomEmojiCatalogHttpError } from "./fetchCustomEmojiCatalog.ts"

const MAX_QUERY_RETRIES = 3
const CATALOG_STALE_TIME_MS = 5 * 60_000
/** After an outage. Until then texts show the names of emojis. */
const ASK_AGAIN_MS = 30_000
const CATALOG_GC_TIME_MS = 60 * 60_000

interface CustomEmojiCatalogSource {
  readonly workspaceId: string | undefined
  readonly fetchCatalog: (workspaceId: string) => Promise<CustomEmojiCatalogResponse>
}

export const getCustomEmojiCatalogQueryKey = (workspaceId: string | undefined) =>
  ["customEmojiCatalog", workspaceId] as const

/**
 * The count is 0 at the first failure, so 0, 1 and 2 allow a retry: four requests at most in one
 * go. Errors without an HTTP status, such as a lost connection, are retried too.
 */
export function shouldRetryCustomEmojiCatalogQuery(failureCount: number, error: unknown): boolean {
  if (failureCount >= MAX_QUERY_RETRIES) return false
  // The same answer would come again.
  if (error instanceof SyntaxError) return false
  return !(error instanceof CustomEmojiCatalogHttpError) || isRetryableHttpStatus(error.status)
}

export const createCustomEmojiCatalogQueryOptions = ({
  workspaceId,
  fetchCatalog
}: CustomEmojiCatalogSource) => ({
  queryKey: getCustomEmojiCatalogQueryKey(workspaceId),
  // Without a workspace the answer is an empty catalogue, and no request is made.
  queryFn: async (): Promise<CustomEmojiCatalogResponse> =>
    workspaceId ? fetchCatalog(workspaceId) : { emojis: {} },
  staleTime: CATALOG_STALE_TIME_MS,
  gcTime: CATALOG_GC_TIME_MS,
  refetchOnWindowFocus: false,
  retryOnMount: false,
  // Asks with a count of 0, so that the limit does not apply and only the kind of error matters.
  // Gives false, which means no polling, while there is no error.
  refetchInterval: ({ state }: { readonly state: { readonly error: unknown } }) =>
    state.error !== null && shouldRetryCustomEmojiCatalogQuery(0, state.error) && ASK_AGAIN_MS,
  retry: shouldRetryCustomEmojiCatalogQuery
})

/**
 * Stays disabled until there is a workspace, even when `isEnabled` is true.
 */
export function useCustomEmojiCatalogQuery<Selected = CustomEmojiCatalogResponse>({
  isEnabled,
  select,
  queryClient = pageQueryClient,
  ...source
}: CustomEmojiCatalogSource & {
  readonly isEnabled: boolean
  readonly select?: (response: CustomEmojiCatalogResponse) => Selected
  readonly queryClient?: QueryClient
}) {
  return useQuery(
    {
      ...createCustomEmojiCatalogQueryOptions(source),
      enabled: isEnabled && Boolean(source.workspaceId),
      ...(select && { select })
    },
    queryClient
  )
}
