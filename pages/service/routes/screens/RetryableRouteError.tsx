/*
 * Turns a page's `reset` into a retry whose progress the error screen's button shows.
 */
import { RouteErrorScreen } from "./RouteErrorScreen.tsx"
import { useRouteRetry } from "./useRouteRetry.ts"

export function RetryableRouteError({ reset }: { readonly reset: () => void }) {
  const { isRetrying, retry } = useRouteRetry(reset)
  return <RouteErrorScreen isRetrying={isRetrying} onRetry={retry} />
}
