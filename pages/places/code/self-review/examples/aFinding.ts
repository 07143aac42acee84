/*
 * Builds whole findings and runs, so that a test or example names only the fields it cares about.
 * Given fields are spread last and replace a default outright: a given `fix` must be complete, as
 * it is not merged with the one here.
 */
import type { SporleFinding } from "#shared/desktop/self-review/findings.ts"
import type { SporleRun } from "#shared/desktop/self-review/rpc.ts"

const project = { id: "/home/nora/creamery-shop", name: "creamery-shop" }

export const aFinding = (fields: Partial<SporleFinding> = {}): SporleFinding => ({
  id: "slow-tests",
  title: "Tests run for minutes",
  layer: "tooling",
  severity: "medium",
  summary: "Agents wait for all tests after each small change.",
  details: "They know no way to run only those of one folder.",
  evidence: [
    {
      quote: "Tool bash (ok, 240s): npm test",
      session: { id: "s", title: "Round the prices", project }
    }
  ],
  sessionCount: 4,
  project,
  fix: {
    kind: "script",
    summary: "Run the tests of what has changed.",
    steps: ["Add a script that takes a folder"],
    doneWhen: "A small change is tested within ten seconds."
  },
  ...fields
})

/** The day tells them apart. */
export const aRun = (day: number, fields: Partial<SporleRun> = {}): SporleRun => {
  // Months count from 0, so 4 is May, and day 30 gives 9:00 UTC on May 30. The same moment serves
  // as the end, so a run is finished unless `finishedAt: null` is passed.
  const startedAt = new Date(Date.UTC(2026, 4, day, 9)).toISOString()
  return {
    id: `run ${day}`,
    startedAt,
    finishedAt: startedAt,
    windowStart: startedAt,
    status: "succeeded",
    sessionsRead: { local: 12, web: 1 },
    headline: "Much time goes into waiting",
    bottlenecks: [],
    failure: null,
    reviewedSessions: [],
    ...fields
  }
}
