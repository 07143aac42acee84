import type { Clock } from "effect"
import { captureEvent, getLogger } from "../../../base/telemetry/index.ts"
import { persistentNetworkErrorCode } from "./networkErrors.ts"
import { UpdateCheckFailed } from "./UpdateCheckFailed.ts"

const logger = getLogger("updates")

/** How long a feed may take to answer. */
export const FEED_DEADLINE_MS = 30_000
/** Fewer in a row are a machine that has just woken up, or a train in a tunnel. */
export const OFFLINE_CHECKS_TO_REPORT = 3

/** Writes down what went wrong, and reports what others should know of: once, for it will not stop. */
export function makeErrorLog(
  clock: Clock.Clock,
  report = (code: string): void =>
    captureEvent("Auto-updater network error", { level: "warning", tags: { code } })
) {
  const offline = { startedAt: 0, consecutive: 0 }
  const reported = new Set<string>()
  const reportOnce = (code: string): void => {
    if (!reported.has(code)) report(code)
    reported.add(code)
  }
  return {
    checkStarted: (): void => {
      offline.startedAt = clock.currentTimeMillisUnsafe()
    },
    feedAnswered: (): void => {
      offline.consecutive = 0
    },
    write: (error: unknown): void => {
      const fields = error instanceof Error ? error : { error }
      if (error instanceof UpdateCheckFailed && error.kind === "offline") {
        logger.warn("Auto-updater could not read the update feed", fields)
        // The machine slept meanwhile, so that the failure says nothing of its network.
        const elapsedMs = clock.currentTimeMillisUnsafe() - offline.startedAt
        if (elapsedMs > 2 * FEED_DEADLINE_MS) return
        offline.consecutive++
        if (offline.consecutive >= OFFLINE_CHECKS_TO_REPORT) reportOnce("FEED_TIMEOUT")
        return
      }
      const code = persistentNetworkErrorCode(error)
      if (code === null) {
        logger.error("Auto-updater failed", fields)
      } else {
        logger.warn("Auto-updater failed on a network error", fields)
        reportOnce(code)
      }
    }
  }
}
