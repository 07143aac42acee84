import { captureException } from "../../../base/telemetry/index.ts"
import { isNetworkError } from "../../../service/query/index.ts"

/** The user already sees that the page did not come. */
export function reportAppRouteError(error: unknown): void {
  if (!isNetworkError(error)) captureException(error, { tags: { source: "app-route" } })
}
