/*
 * Checks which step a meeting's summary is at, whether one is still to come, and when a
 * regeneration is over. The first table lays a few fields over a meeting that has just ended; the
 * last test follows one regeneration through successive answers.
 */
import { expect, it } from "vitest"
import type { MeetingDetails } from "#shared/records/meetings/meetingDetails.ts"
import { followRegeneration, getSummaryLoaderStep, isSummaryToCome } from "./summaryProgress.ts"

const now = new Date()
/**
 * A day ago, well past the 30 minutes in which a meeting without any status still counts as
 * awaited.
 */
const longAgo = new Date(now.getTime() - 86_400_000)

/**
 * The cast allows a meeting with just the fields that these functions read.
 */
const ended = {
  status: "completed",
  summary: null,
  summaryStatus: null,
  postProcessingStep: null,
  endedAt: now
} as MeetingDetails

it.each([
  { when: "it has just ended", is: {}, step: null, isToCome: true },
  { when: "it is still recorded", is: { status: "recording" }, step: null, isToCome: false },
  { when: "it has one", is: { summary: "Done", summaryStatus: "completed" }, isToCome: false },
  { when: "nobody ever made one", is: { endedAt: longAgo }, step: null, isToCome: false },
  {
    when: "somebody asks for it later",
    is: { endedAt: longAgo, summaryStatus: "pending" },
    step: "summarizing",
    isToCome: true
  },
  {
    when: "its words come first",
    is: { endedAt: longAgo, postProcessingStep: "transcribing" },
    step: "transcribing",
    isToCome: true
  },
  {
    when: "its words could not be written down",
    is: { summaryStatus: "pending", postProcessingStep: "failed" },
    step: null,
    isToCome: false
  }
] as const)(
  "knows whether a meeting’s summary is to come: $when",
  ({ is, step = null, isToCome }) => {
    // The fields of the case win over those of the ended meeting. A case without a step expects
    // null.
    const meeting: MeetingDetails = { ...ended, ...is }
    expect([getSummaryLoaderStep(meeting), isSummaryToCome(meeting)]).toEqual([step, isToCome])
  }
)

it("waits for another summary until it is there, however late the service begins", () => {
  const old = { summaryStatus: "completed", summary: "Old" } as const
  const replaced = { summary: "Old", summaryCitations: [] }
  const requested = { phase: "requested", replaced } as const
  // The old summary is still reported as completed, so nothing has begun yet, and the very same
  // object must come back.
  expect(followRegeneration(requested, old)).toBe(requested)
  const running = followRegeneration(requested, { summaryStatus: "pending", summary: null })
  expect(running).toEqual({ phase: "running", replaced })
  // The same answer as at first now ends the wait, because the phase is running: even a new
  // summary with the same words counts.
  expect(followRegeneration(running, old)).toBeNull()
  // It was faster than the next question.
  expect(followRegeneration(requested, { ...old, summary: "New" })).toBeNull()
})
