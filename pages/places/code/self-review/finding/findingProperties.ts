/*
 * Builds the flat properties of two events, a clicked fix and a rated finding; the second spreads
 * the first, so a property added there reaches both.
 */
import type { SporleFinding } from "#shared/desktop/self-review/findings.ts"
import type { SporleRating } from "#shared/desktop/self-review/rpc.ts"

/** Where a finding stands. */
export interface FindingPlace {
  readonly runId: string
  /** In its run. */
  readonly findingIndex: number
  readonly isStartHere: boolean
}

/**
 * Of the project only its presence is passed on, and no title, summary or quote.
 */
export const sporleFixClickedProperties = (
  { layer, severity, fix, sessionCount, project }: SporleFinding,
  { runId, findingIndex, isStartHere }: FindingPlace
) => ({
  run_id: runId,
  finding_index: findingIndex,
  layer,
  severity,
  fix_kind: fix.kind,
  is_start_here: isStartHere,
  session_count: sessionCount,
  has_project: project !== null
})

export const sporleFindingRatedProperties = (
  finding: SporleFinding,
  place: FindingPlace,
  feedback: SporleRating["feedback"]
) => ({ ...sporleFixClickedProperties(finding, place), feedback })
