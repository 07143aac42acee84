/*
 * Polls the backend until the turns of the last run have settled, a time limit passes or the
 * caller stops it, and then logs their counts once.
 */
import { setTimeout as pause } from "node:timers/promises"
import { getLogger } from "../../../base/telemetry/index.ts"
import { countByState, resumeStatus } from "../../agent-runtime/index.ts"
import type { RunningAppServerCodeBackend } from "../local/RunningAppServerCodeBackend.ts"

const POLL_MS = 2000
const LONGEST_WATCH_MS = 60_000
/** Not yet at work again. */
const unsettled = new Set(["waiting_for_lender", "queued", "resuming"])

const logger = getLogger("CodeLocal")

/** Writes into the log how the turns go on that the last run has left. */
export function watchLeftTurns(
  running: Pick<RunningAppServerCodeBackend, "readTurnsInFlight">
): () => void {
  const stop = new AbortController()
  reportLeftTurns(running, stop.signal).catch((error: unknown) =>
    logger.warn("Could not report the resumed tasks", { error })
  )
  return () => stop.abort()
}

async function reportLeftTurns(
  running: Pick<RunningAppServerCodeBackend, "readTurnsInFlight">,
  signal: AbortSignal
): Promise<void> {
  const deadline = Date.now() + LONGEST_WATCH_MS
  for (;;) {
    // Stopping makes the pause reject; that is swallowed so the code below can end the loop. With
    // `ref: false` the timer doesn't keep the process alive.
    await pause(POLL_MS, undefined, { signal, ref: false }).catch(() => {})
    // A stop during the pause skips the read, which leaves no turns and ends without a log. A stop
    // during the read still logs what it found.
    const read = signal.aborted ? undefined : await running.readTurnsInFlight()
    const turns = read?.sessions ?? []
    const unsettledCount = turns.filter(({ state }) => unsettled.has(state)).length
    const isTimedOut = Date.now() >= deadline
    // While the backend is still listing, a count of zero proves nothing yet.
    const isOver = unsettledCount === 0 && read?.status !== "listing"
    // The limit is checked after a read, so the watch can last somewhat longer than a minute.
    if (!isOver && !isTimedOut && !signal.aborted) continue
    if (turns.length === 0) return
    const counts = countByState(turns)
    logger.info("Tasks of the last run", {
      status: resumeStatus({
        listingStatus: read?.status ?? "listing",
        failedCount: counts.failed_count,
        unsettledCount,
        isTimedOut,
        cancelled: signal.aborted
      }),
      ...counts
    })
    return
  }
}
