/*
 * Sorts what a page has thrown: a network error leads to the offline screen, anything else to the
 * general one. Both retry through `useRouteRetry`.
 */
import { isNetworkError } from "../../query/index.ts"
import { RetryableRouteError } from "./RetryableRouteError.tsx"
import { RouteOfflineScreen } from "./RouteOfflineScreen.tsx"
import { useRetryOnceAnswered } from "./useRetryOnceAnswered.ts"
import { useRouteRetry } from "./useRouteRetry.ts"

export interface SurfaceRouteErrorProps {
  readonly error: unknown
  readonly reset: () => void
}

/** What the router shows in the place of a page that has thrown. */
export const SurfaceRouteError = ({ error, reset }: SurfaceRouteErrorProps) =>
  isNetworkError(error) ? (
    <RouteOfflineError reset={reset} />
  ) : (
    <RetryableRouteError reset={reset} />
  )

function RouteOfflineError({ reset }: { readonly reset: () => void }) {
  const { isRetrying, retry } = useRouteRetry(reset)
  // Here a retry also starts without a click, once the service is no longer silent.
  useRetryOnceAnswered(retry)
  return <RouteOfflineScreen isRetrying={isRetrying} onRetry={retry} />
}
