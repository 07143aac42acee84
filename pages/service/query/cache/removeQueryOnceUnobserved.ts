import type { QueryClient, QueryKey } from "@tanstack/react-query"

/** Forgets what is gone. While a view still shows it, taking it away would only read it again. */
export function removeQueryOnceUnobserved(queryClient: QueryClient, queryKey: QueryKey): void {
  const cache = queryClient.getQueryCache()
  const query = cache.find({ queryKey, exact: true })
  if (!query) return
  if (query.getObserversCount() === 0) {
    cache.remove(query)
    return
  }
  const unsubscribe = cache.subscribe((event) => {
    if (event.type !== "observerRemoved" || event.query !== query) return
    if (query.getObserversCount() > 0) return
    unsubscribe()
    cache.remove(query)
  })
}
