/*
 * Checks how a thread looks around the edges of an answer: while it is awaited, before the session
 * exists, and when loops repeat themselves. Small builders make the messages, and tables of cases
 * name the expected outcome. The tests on new sessions and loops go through buildThreadItems, so
 * they cover the step from messages to items as well.
 */
import { expect, it } from "vitest"
import { createOptimisticUserMessage } from "../../session-records/index.ts"
import type { SessionMessage } from "../../session-records/index.ts"
import { buildOptimisticAssistantMessage, type SessionStatus } from "./awaitedReply.ts"
import { foldQuietLoopRuns } from "./loopRuns.ts"
import { buildNewSessionThreadItems } from "./newSessionThread.ts"
import { buildThreadItems } from "./threadItems.ts"

/**
 * The id is read from `fields` before the defaults apply, so a prompt built without a role still
 * gets another id than the answer of its turn. `fields` is spread last, so an id given there wins.
 */
const aMessage = (fields: Partial<SessionMessage>): SessionMessage => ({
  id: `${fields.role}-${fields.turn}`,
  sessionId: "s",
  role: "user",
  turn: 0,
  status: "complete",
  contentChunks: [],
  ...fields
})
/**
 * The time of 1000 comes back in the test of the wait below.
 */
const sent = createOptimisticUserMessage("k", "s", [{ type: "text", text: "Hi" }], [], {
  createdAt: 1000
})
/**
 * A question without a delivery status or a sign that it awaits a response, so the session's
 * status decides.
 */
const arrived = aMessage({ id: "q" })

interface Awaiting {
  readonly when: string
  readonly messages: readonly SessionMessage[]
  readonly status: string | null
  /**
   * Left out for the cases in which no answer is awaited.
   */
  readonly isAwaited?: boolean
}
// The failed delivery is paired with a running session, which alone would mean waiting. In the
// last case the generating answer stands before the question, so looking at the last message would
// not be enough to find it.
it.each<Awaiting>([
  { when: "a message is on its way", messages: [sent], status: null, isAwaited: true },
  {
    when: "it could not be sent",
    messages: [{ ...sent, deliveryStatus: "error" }],
    status: "running"
  },
  { when: "the session has ended", messages: [sent], status: "failed" },
  { when: "the session works", messages: [arrived], status: "running", isAwaited: true },
  { when: "the session rests", messages: [arrived], status: "waiting" },
  {
    when: "it has just arrived",
    messages: [{ ...arrived, awaitingResponse: true }],
    status: "waiting",
    isAwaited: true
  },
  {
    when: "the answer has begun",
    messages: [aMessage({ role: "assistant", status: "generating" }), arrived],
    status: "running"
  }
])("awaits an answer ($isAwaited) when $when", ({ messages, status, isAwaited = false }) => {
  // The builder gives null exactly when nothing is awaited, so one check covers both functions.
  expect(buildOptimisticAssistantMessage(messages, status as SessionStatus) !== null).toBe(
    isAwaited
  )
})

// Both messages are the same but for the delivery: "pending" carries the time of asking, "sent"
// has no such field.
it("counts the wait from the moment of asking until the question has arrived", () => {
  const [before, after] = (["pending", "sent"] as const).map((deliveryStatus) =>
    buildOptimisticAssistantMessage([{ ...sent, deliveryStatus }], null)
  )
  expect(before?.awaitingAcknowledgementSince).toBe(1000)
  expect(after?.awaitingAcknowledgementSince).toBeUndefined()
})

const variables = { idempotencyKey: "k", content: [{ type: "text" as const, text: "Hi" }] }
const worktree = { kind: "auto" as const, prompt: "Hi" }
const goal = { objective: "Hi", tokenBudget: null, costBudgetUsd: null }
// With an error the awaited answer goes: a prompt leaves the user's message, a goal leaves
// nothing.
it.each([
  { of: "a prompt", variables, status: "pending", shown: ["user-message", "assistant-message"] },
  { of: "a prompt that failed", variables, status: "error", shown: ["user-message"] },
  {
    of: "a goal",
    variables: { ...variables, goal },
    status: "success",
    shown: ["assistant-message"]
  },
  { of: "a goal that failed", variables: { ...variables, goal }, status: "error", shown: [] },
  {
    of: "a prompt for a new worktree",
    variables: { ...variables, worktree },
    status: "success",
    shown: ["user-message", "assistant-message with harness_steps"]
  }
] as const)("shows a session from $of ($status) before it exists", (request) => {
  const items = buildNewSessionThreadItems({ ...request, submittedAt: 1000 })
  // Names the first part of an answer if it has one, which tells the worktree step from an answer
  // that is still empty.
  const shown = items.map((item) =>
    item.type === "assistant-message" && item.parts[0]
      ? `${item.type} with ${item.parts[0].type}`
      : item.type
  )
  expect(shown).toEqual(request.shown)
})

interface Run {
  readonly answer: string
  readonly loopId?: string
  readonly fields?: Partial<SessionMessage>
}
/**
 * Each run becomes a prompt and an answer that share the run's index as their turn, and the
 * answer's fork id ends in that index. `fields` go to the answer alone.
 */
const aLoop = (runs: readonly Run[]) =>
  buildThreadItems(
    runs.flatMap(({ answer, loopId = "l", fields }, turn) => [
      aMessage({
        turn,
        origin: { kind: "loop", loopId, firedAt: turn },
        contentChunks: [{ type: "text", text: "Any news?" }]
      }),
      aMessage({
        turn,
        role: "assistant",
        forkEntryId: `fork-${turn}`,
        contentChunks: [{ type: "text", text: answer }],
        ...fields
      })
    ]),
    "waiting"
  )
const quiet = { answer: "None." }
const one = ["user-message", "assistant-message"]
// The fork "fork-1" is the answer of turn 1, so four runs split after the second. The mark at turn
// 2 closes a fold after three, and the run left over stays a prompt and an answer. A failed turn
// is not quiet, which leaves the run before it alone and unfolded.
it.each([
  { of: "equal runs", runs: [quiet, quiet, quiet], shown: ["3 runs"] },
  { of: "a run alone", runs: [quiet], shown: one },
  { of: "another answer", runs: [quiet, quiet, { answer: "Rain!" }], shown: ["2 runs", ...one] },
  {
    of: "another loop",
    runs: [quiet, quiet, { ...quiet, loopId: "m" }],
    shown: ["2 runs", ...one]
  },
  { of: "longer answers", runs: [{ answer: "A\nB" }, { answer: "A\nB" }], shown: [...one, ...one] },
  {
    of: "failed turns",
    runs: [quiet, { ...quiet, fields: { turnError: { message: "Lost", code: null } } }],
    shown: [...one, ...one]
  },
  { of: "a fork", runs: [quiet, quiet, quiet, quiet], fork: "fork-1", shown: ["2 runs", "2 runs"] },
  { of: "a mark", runs: [quiet, quiet, quiet, quiet], turns: [2], shown: ["3 runs", ...one] }
])("folds what loops say: $of", ({ runs, fork, turns = [], shown }) => {
  const items = foldQuietLoopRuns(aLoop(runs), fork, turns)
  expect(
    items.map((item) => (item.type === "loop-runs" ? `${item.runs.length} runs` : item.type))
  ).toEqual(shown)
})
