/*
 * Checks how a review run builds on the one before it. One run with one finding serves both tests:
 * the first marks sessions as reviewed and looks at the prompt that results, the second looks at
 * what the agent is handed of the old findings.
 */
import { expect, it } from "vitest"
import type { SporleFinding } from "#shared/desktop/self-review/findings.ts"
import type { SporleRun } from "#shared/desktop/self-review/rpc.ts"
import { aSessionIndexEntry } from "../fixtures/aSessionIndexEntry.ts"
import { markReviewedSessions, previousRunForAgent } from "./previousRun.ts"
import { sporlePrompt } from "./sporlePrompt.ts"

const project = { id: "p1", name: "Shop" }
const finding: SporleFinding = {
  id: "slow-tests",
  title: "Tests are slow",
  layer: "tooling",
  severity: "high",
  summary: "Nine minutes",
  details: "",
  evidence: [{ quote: "Waiting", session: { id: "same", title: null, project } }],
  sessionCount: 3,
  project,
  fix: { kind: "script", summary: null, steps: [], doneWhen: "" },
  feedback: "not_helpful"
}
const run: SporleRun = {
  id: "r1",
  startedAt: "2026-12-01T10:00:00.000Z",
  finishedAt: "2026-12-01T10:05:00.000Z",
  windowStart: "2026-11-17T10:00:00.000Z",
  status: "succeeded",
  sessionsRead: { local: 2, web: 0 },
  headline: "Tests hold you up",
  bottlenecks: [finding],
  failure: null,
  reviewedSessions: [
    { id: "same", updatedAt: "2026-11-30T10:00:00.000Z" },
    { id: "active", updatedAt: "2026-11-30T10:00:00.000Z" }
  ]
}

// The time of latest activity decides. It is the same for the first session, so that one is
// marked; the second has moved from 30 November to 2 December, and the third isn't in the old run
// at all. That leaves the 2 sessions that the prompt asks to read in full.
it("lets the agent go on from the previous run, and read only what is new", () => {
  const sessions = markReviewedSessions(
    [
      aSessionIndexEntry({ id: "same", updatedAt: "2026-11-30T10:00:00.000Z" }),
      aSessionIndexEntry({ id: "active", updatedAt: "2026-12-02T10:00:00.000Z" }),
      aSessionIndexEntry({ id: "new", updatedAt: "2026-12-02T10:00:00.000Z" })
    ],
    run
  )
  expect(sessions.map(({ reviewedBefore }) => reviewedBefore)).toEqual([true, false, false])
  const prompt = sporlePrompt(sessions, run)
  expect(prompt).toContain("The previous run ended 2026-12-01T10:05:00.000Z. `previous-run.json`")
  expect(prompt).toContain("Read in full only the 2 sessions")
  expect(sporlePrompt(sessions, null)).not.toContain("previous run")
})

it("tells the agent neither old quotes nor ratings", () => {
  // What is taken out here must be missing from the agent's copy, where the project is reduced to
  // its id.
  const { evidence: _, feedback: _feedback, project: _project, ...told } = finding
  expect(previousRunForAgent(run)).toEqual({
    finishedAt: run.finishedAt,
    headline: run.headline,
    findings: [{ ...told, projectId: "p1" }]
  })
})
