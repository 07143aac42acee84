import { MutationCache, QueryCache, QueryClient } from "@tanstack/react-query"
import { shareEqualParts } from "#shared/helpers/values/shareEqualParts.ts"
import { reportQueryClientError } from "./errors/reportQueryClientError.ts"
import { readRetryDelayMs, shouldRetryRead } from "./retryPolicy.ts"

// The service may be on this machine or in its network, so what the browser thinks of the connection
// decides nothing.
const networkMode = "always"

/** The page's copies of the service's data. */
export const queryClient = new QueryClient({
  queryCache: new QueryCache({
    onError: (error, { queryKey }) => reportQueryClientError("query", error, queryKey)
  }),
  mutationCache: new MutationCache({
    onError: (error, _variables, _context, { options }) =>
      reportQueryClientError("mutation", error, options.mutationKey)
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
