import { MutationCache, QueryCache, QueryClient, type QueryKey } from "@tanstack/react-query"
import { shareEqualParts } from "#shared/helpers/values/shareEqualParts.ts"
import { readRetryDelayMs, shouldRetryRead } from "./retryPolicy.ts"

// The service may be on this machine or in its network, so what the browser thinks of the connection
// decides nothing.
const networkMode = "always"

/** The page's copies of the service's data. */
export const queryClient = new QueryClient({
  queryCache: new QueryCache({
    onError: (error, { queryKey }) => void reportFailure("query", error, queryKey)
  }),
  mutationCache: new MutationCache({
    onError: (error, _variables, _context, { options }) =>
      void reportFailure("mutation", error, options.mutationKey)
  }),
  defaultOptions: {
    queries: {
      networkMode,
      refetchOnReconnect: true,
      retry: shouldRetryRead,
      retryDelay: readRetryDelayMs,
      structuralSharing: shareEqualParts
    },
    mutations: { networkMode }
  }
})

/** What tells failures apart comes with the first one. */
async function reportFailure(
  operation: "query" | "mutation",
  error: unknown,
  key: QueryKey | undefined
): Promise<void> {
  const { reportQueryClientError } = await import("./errors/reportQueryClientError.ts")
  reportQueryClientError(operation, error, key)
}
