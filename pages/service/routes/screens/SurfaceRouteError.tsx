import { isNetworkError } from "../../query/index.ts"
import { RetryableRouteError } from "./RetryableRouteError.tsx"
import { RouteOfflineScreen } from "./RouteOfflineScreen.tsx"
import { useRouteRetry } from "./useRouteRetry.ts"

export interface SurfaceRouteErrorProps {
  readonly error: unknown
  readonly reset: () => void
}

/** What the router shows in the place of a page that has thrown. */
export function SurfaceRouteError({ error, reset }: SurfaceRouteErrorProps) {
  const { isRetrying, retry } = useRouteRetry(reset)
  if (!isNetworkError(error)) return <RetryableRouteError reset={reset} />
  return <RouteOfflineScreen isRetrying={isRetrying} onRetry={retry} />
}
