import type { QueryClient, QueryKey } from "@tanstack/react-query"
import { notFound } from "@tanstack/react-router"
import { isReadRefused } from "./isReadRefused.ts"

/** Shows the not-found screen when the service refused the record that a page is about. */
export function throwIfRouteReadRefused(queryClient: QueryClient, queryKey: QueryKey): void {
  if (isReadRefused(queryClient.getQueryState(queryKey)?.error)) throw notFound()
}
