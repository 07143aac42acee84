import type { SporleFinding } from "#shared/desktop/self-review/findings.ts"
import type { SporleRun } from "#shared/desktop/self-review/rpc.ts"
import type { SessionIndexEntry } from "../SessionIndexEntry.ts"
import { SPORLE_PREVIOUS_RUN_FILE } from "./files.ts"

/** What the agent goes on from. It looks for evidence itself, and no rating is to sway it. */
export const previousRunForAgent = (run: SporleRun) => ({
  finishedAt: run.finishedAt ?? run.startedAt,
  headline: run.headline,
  findings: run.bottlenecks.map(findingForAgent)
})

const findingForAgent = ({ project, ...finding }: SporleFinding) => ({
  id: finding.id,
  title: finding.title,
  layer: finding.layer,
  severity: finding.severity,
  summary: finding.summary,
  details: finding.details,
  sessionCount: finding.sessionCount,
  projectId: project?.id ?? null,
  fix: finding.fix
})

/** A session that was active again since is read again. */
export function markReviewedSessions(
  sessions: readonly SessionIndexEntry[],
  previousRun: SporleRun | null
): readonly SessionIndexEntry[] {
  const reviewed = new Map(
    previousRun?.reviewedSessions.map(({ id, updatedAt }) => [id, updatedAt])
  )
  return sessions.map((session) => ({
    ...session,
    reviewedBefore: reviewed.get(session.id) === session.updatedAt
  }))
}

/** The part of the prompt that is about the previous run. */
export const previousRunSection = (endedAt: string | null, changedSessions: number): string =>
  endedAt === null
    ? ""
    : `
## The previous run

The previous run ended ${endedAt}. \`${SPORLE_PREVIOUS_RUN_FILE}\` holds its findings. Start from them rather than from scratch:
- Read in full only the ${changedSessions} sessions the index does not mark \`reviewedBefore\`; the others are already covered by those findings. Open a reviewed one only to check a quote.
- Keep a previous finding, with its \`id\`, when it still holds: update its evidence, \`sessionCount\` and severity with what the new sessions show.
- Drop it when the user fixed it: say so in the headline when the new sessions show the change.
- Add what is new.
`
