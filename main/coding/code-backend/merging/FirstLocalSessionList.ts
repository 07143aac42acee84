/*
 * Builds one telemetry report from the first local session list that isn't empty, then logs and
 * tracks it. Later lists pass without effect, since the instance remembers that its turn is taken.
 */
import { randomUUID } from "node:crypto"
import { getLogger, startupTimeline, trackUnsafe } from "../../../base/telemetry/index.ts"

export interface LocalSessionListAnswer {
  readonly localSessionCount: number
  /** The runtime was not there yet when the list was asked for. */
  readonly appServerStarting: boolean
  readonly durationMs: number
}

interface LaunchTimeline {
  readonly launchContext: () => Readonly<Record<string, unknown>> | null
}

const LOCAL_SESSION_LIST_RECEIVED = "oska.code_local.session_list_received"

const logger = getLogger("code-procedures")

/** Tells how long people wait for their sessions after a start: once, with the first that there are. */
export class FirstLocalSessionList {
  readonly #timeline: LaunchTimeline
  /**
   * Made once per instance.
   */
  readonly #launchId = randomUUID()
  #isTaken = false

  constructor(timeline: LaunchTimeline) {
    this.#timeline = timeline
  }

  take({ localSessionCount, appServerStarting, durationMs }: LocalSessionListAnswer) {
    // An empty list doesn't use up the turn: counts of 0, 0 and 2 report the third.
    if (this.#isTaken || localSessionCount === 0) return null
    // Set before the context is known, so a null context uses up the turn too and nothing is
    // reported later.
    this.#isTaken = true
    const context = this.#timeline.launchContext()
    // The ready time below runs from the process's time origin, while the list duration covers
    // just the request.
    return (
      context && {
        ...context,
        is_app_server_starting: appServerStarting,
        launch_id: this.#launchId,
        list_duration_ms: Math.round(durationMs),
        local_session_count: localSessionCount,
        local_sessions_ready_ms: Math.round(performance.now())
      }
    )
  }
}

/**
 * Shared by the whole module, which is what limits the report to one per process.
 */
const first = new FirstLocalSessionList(startupTimeline)

export function reportLocalSessionList(answer: LocalSessionListAnswer): void {
  const report = first.take(answer)
  if (!report) return
  logger.info("Local session list received", report)
  trackUnsafe(LOCAL_SESSION_LIST_RECEIVED, report)
}
