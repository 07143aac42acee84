import { QueryClient } from "@tanstack/react-query"

// The service may be on this machine or in its network, so what the browser thinks of the connection
// decides nothing.
const networkMode = "always"

/** The page's copies of the service's data. */
export const queryClient = new QueryClient({
  defaultOptions: {
    queries: { networkMode, refetchOnReconnect: true },
    mutations: { networkMode }
  }
})
