import type { QueryClient } from "@tanstack/react-query"

/** Hears of each failed read and change. Gives the function that ends it. */
export function subscribeToErrors(
  queryClient: QueryClient,
  onError: (error: unknown) => void
): () => void {
  const hear = (event: { readonly type: string; readonly action?: object }): void => {
    const action = event.action as { readonly type: string; readonly error?: unknown } | undefined
    if (event.type === "updated" && action?.type === "error") onError(action.error)
  }
  const stops = [
    queryClient.getQueryCache().subscribe(hear),
    queryClient.getMutationCache().subscribe(hear)
  ]
  return () => {
    for (const stop of stops) stop()
  }
}
