/*
 * Turns a run into the flat properties of two events, one for its start and one for its end.
 */
import { findingLayers } from "#shared/desktop/self-review/findings.ts"
import type { SporleRun } from "#shared/desktop/self-review/rpc.ts"

const SURFACE = "code"

export const SPORLE_RUN_STARTED_EVENT = "oska.sporle.run.started"
export const SPORLE_RUN_DONE_EVENT = "oska.sporle.run.done"

/** `earlierRuns` has the newest first. */
export const sporleRunStartedProperties = (run: SporleRun, earlierRuns: readonly SporleRun[]) => ({
  surface: SURFACE,
  run_id: run.id,
  earlier_run_count: earlierRuns.length
})

/**
 * Counts are numbers for a succeeded run and null for others, which keeps "none found" apart from
 * "not known".
 */
export function sporleRunDoneProperties({
  id,
  status,
  failure,
  startedAt,
  finishedAt,
  sessionsRead,
  bottlenecks
}: SporleRun): Readonly<Record<string, unknown>> {
  // An empty list is truthy, so a succeeded run without findings is still reported as "success",
  // with counts of 0.
  const findings = status === "succeeded" ? bottlenecks : null
  // A layer without findings keeps its key, with 0.
  const ofLayers = findingLayers.map((name) => [
    `finding_count_${name}`,
    findings?.filter(({ layer }) => layer === name).length ?? null
  ])
  return {
    surface: SURFACE,
    run_id: id,
    status: findings ? "success" : "error",
    failure,
    duration_ms: finishedAt === null ? null : Date.parse(finishedAt) - Date.parse(startedAt),
    sessions_read_local: sessionsRead?.local ?? null,
    sessions_read_web: sessionsRead?.web ?? null,
    finding_count: findings?.length ?? null,
    ...Object.fromEntries(ofLayers)
  }
}
