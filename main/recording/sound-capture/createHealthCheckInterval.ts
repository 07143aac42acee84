import { getLogger } from "../../base/telemetry/index.ts"

const CAPTURE_RETRY = { HEALTH_CHECK_INTERVAL_MS: 5000 } as const

const log = getLogger("recording")

/** Tells, again and again, that no sound arrives any more. Whoever calls it clears the interval. */
export function createHealthCheckInterval(
  getLastDataTimestamp: () => number,
  onStale: () => void
): NodeJS.Timeout {
  const { HEALTH_CHECK_INTERVAL_MS } = CAPTURE_RETRY
  return setInterval(() => {
    const elapsedMs = performance.now() - getLastDataTimestamp()
    if (elapsedMs <= 2 * HEALTH_CHECK_INTERVAL_MS) return
    log.warn(`No data received for ${elapsedMs}ms`)
    onStale()
  }, HEALTH_CHECK_INTERVAL_MS)
}
