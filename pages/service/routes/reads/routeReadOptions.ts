import { isRetryableError } from "#shared/helpers/retry/index.ts"
import { serviceSilence } from "../../query/index.ts"

/** What all reads of a route have in common. Each read spreads it into its own options. */
export const routeReadOptions = {
  /** A page that is left and entered again shows what it had. In milliseconds. */
  staleTime: 30_000,
  /** The page waits for it, and offers another try itself: at once where nobody answers at all. */
  retry: (failureCount: number, error: unknown): boolean =>
    failureCount === 0 && !serviceSilence.isSilent() && isRetryableError(error)
}
