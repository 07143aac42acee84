/*
 * Asks the page every so often whether it has drawn anything, and reloads it if not. Each round
 * sleeps first and checks afterwards, so rounds do not overlap, and the loop ends with the
 * caller's scope.
 */
import { Effect } from "effect"
import { getLogger } from "../../../base/telemetry/index.ts"
import type { MainWindowState } from "../main-window/MainWindowState.ts"

const logger = getLogger("main-view")

const HEALTH_CHECK_INTERVAL_MS = 30_000
const HEALTH_CHECK_TIMEOUT_MS = 5000
/** True exactly when the app has drawn something. */
const MAIN_VIEW_HEALTH_CHECK_PROBE = "Boolean(document.getElementById('root')?.firstElementChild)"

export interface HealthAreas {
  readonly reloadMainView: Effect.Effect<void>
  /** Something already goes on that decides what becomes of the page. */
  readonly isRetrying: () => boolean
  readonly onHealthy: () => void
}

/** Looks now and then whether the page has drawn anything, while somebody could see it. */
export const startMainViewHealthCheck = Effect.fnUntraced(function* (
  mainWindowState: MainWindowState,
  { reloadMainView, isRetrying, onHealthy }: HealthAreas
) {
  const { page } = mainWindowState.window
  const check = Effect.gen(function* () {
    // An unseen page is not judged, and neither is one that is about to change anyway.
    if (page.isDestroyed() || mainWindowState.isOutOfSight() || isRetrying()) return
    // Read before the probe, so that the log names the page that was asked even if it moves on
    // meanwhile.
    const url = page.getURL()
    yield* Effect.tryPromise(() =>
      page.evaluate(MAIN_VIEW_HEALTH_CHECK_PROBE, { timeoutMs: HEALTH_CHECK_TIMEOUT_MS })
    ).pipe(
      Effect.matchEffect({
        onSuccess: (probeResult) => {
          if (!probeResult) {
            logger.error("Health check: app not mounted, reloading", { probeResult, url })
            return reloadMainView
          }
          logger.debug("Health check passed")
          return Effect.sync(onHealthy)
        },
        // No answer is not the same as an empty page: it is only logged, without a reload, and the
        // caller's count stays as it is. Handling the failure here also keeps the loop going.
        onFailure: ({ cause }) =>
          Effect.sync(() =>
            logger.warn("Health check: probe did not answer", { error: cause, url })
          )
      })
    )
  })
  // The sleep before the first check gives a starting page 30 seconds to draw.
  yield* Effect.sleep(HEALTH_CHECK_INTERVAL_MS).pipe(
    Effect.andThen(check),
    Effect.forever,
    Effect.forkScoped
  )
})
