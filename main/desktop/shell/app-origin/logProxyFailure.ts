import { messageOf } from "#shared/helpers/values/messageOf.ts"
import { getLogger } from "../../../base/telemetry/index.ts"

const logger = getLogger("app-origin")

/** Sends a forwarded call and logs it when the service or the way to it fails. */
export async function logProxyFailure(
  path: string,
  send: () => Promise<Response>
): Promise<Response> {
  const start = performance.now()
  const logFailure = (fields: { readonly status: number } | { readonly error: string }): void =>
    logger.warn("Proxied API call failed", {
      path,
      ...fields,
      durationMs: Math.round(performance.now() - start)
    })
  try {
    const response = await send()
    if (response.status >= 500) logFailure({ status: response.status })
    return response
  } catch (error) {
    // The page gave up on it, which is no failure.
    if ((error as Error | undefined)?.name === "AbortError") throw error
    logFailure({ error: messageOf(error) })
    throw error
  }
}
