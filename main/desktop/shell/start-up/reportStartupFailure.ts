import type { captureEvent, Logger } from "../../../base/telemetry/index.ts"

const SLOW_STARTUP_SECONDS = 10
/** The runtime's own words for a run that ended by interruption alone. */
const INTERRUPTED_ONLY_MESSAGE = "All fibers interrupted without error"

/** Logs why the start failed. One that the user's quit interrupted is only reported, with its time. */
export function reportStartupFailure(
  error: unknown,
  moment: { readonly isQuitting: boolean; readonly secondsSinceLaunch: number },
  areas: { readonly logger: Logger; readonly captureEvent: typeof captureEvent }
): void {
  const isInterrupted = error instanceof Error && error.message === INTERRUPTED_ONLY_MESSAGE
  if (!moment.isQuitting || !isInterrupted) {
    areas.logger.error("Startup failed", { error })
    return
  }
  const seconds = Math.round(moment.secondsSinceLaunch)
  areas.logger.warn("Startup stopped because the app is quitting", { seconds })
  const isSlow = seconds >= SLOW_STARTUP_SECONDS
  areas.captureEvent("Startup interrupted by a quit", {
    level: "warning",
    tags: {
      startup_quit_after: isSlow
        ? `${SLOW_STARTUP_SECONDS}s_or_more`
        : `under_${SLOW_STARTUP_SECONDS}s`
    },
    extra: { seconds_since_launch: seconds }
  })
}
