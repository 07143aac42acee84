/*
 * Pins down how pending task callbacks are found, canceled and answered in chat messages. Small
 * builders make the chunks, with callbacks that start as pending, and the tests pass these on
 * bare, in a message or in a list of messages. The coding session tests share one list, so a
 * function that changed it in place could disturb the tests after it.
 */
import { describe, expect, it } from "vitest"
import type { ContentChunk } from "../chat/index.ts"
import {
  applyOptimisticTaskCallbackResponses,
  cancelPendingTaskCallbackChunks,
  getPendingAskUserConfirmation,
  getPendingCodeSessionTaskCallback,
  messageAwaitsTaskCallbackResults,
  messageHasPendingTaskCallbacks,
  normalizeAskUserQuestions,
  type TaskCallbackChunk
} from "./index.ts"

/**
 * Unless told otherwise the call has the callback's own id, which ties `confirmation("a")` to
 * `call("a")`.
 */
const confirmation = (callbackId: string, taskCallId = callbackId): TaskCallbackChunk => ({
  type: "task_callback",
  callbackId,
  callbackName: "ask_user_confirmation",
  input: {
    taskCallId,
    taskName: "send",
    taskInput: { description: " Sends it ", is_destructive: 1 }
  },
  result: { status: "pending" }
})
const question = (questions: readonly unknown[]): TaskCallbackChunk => ({
  type: "task_callback",
  callbackId: "question",
  callbackName: "ask_user_question",
  input: { questions: [...questions] },
  result: { status: "pending" }
})
const call = (id: string): ContentChunk => ({
  type: "tool_call",
  id,
  name: "send",
  isDone: false,
  confirmationStatus: "pending"
})

const answer = (...contentChunks: ContentChunk[]) => ({
  role: "assistant",
  status: "idle",
  contentChunks
})

it("takes the questions that ask something", () => {
  // Null and the empty question drop out. Of the rest, the question keeps its leading space while
  // the context is trimmed, and a blank context is left out. The option 7 goes because it is no
  // string, an empty prefill stays, and options that are no list become an empty one.
  const questions = [
    null,
    { question: "" },
    { question: " Which room?", context: "  ", options: ["Cold", 7], prefill: "" },
    { question: "Since when?", context: " The log begins at 2. ", options: "2" }
  ]
  expect(normalizeAskUserQuestions(questions)).toEqual([
    { question: " Which room?", options: ["Cold"], prefill: "" },
    { question: "Since when?", context: "The log begins at 2.", options: [] }
  ])
  expect(normalizeAskUserQuestions("Which room?")).toEqual([])
})

it.each([
  { what: "nothing", chunks: null, waits: false },
  { what: "a question without words", chunks: [question([{ question: "" }])], waits: false },
  { what: "a question", chunks: [question([{ question: "Which?" }])], waits: true },
  { what: "a confirmation", chunks: [question([]), confirmation("a")], waits: true }
])("waits for $what: $waits", ({ chunks, waits }) => {
  expect(messageHasPendingTaskCallbacks({ contentChunks: chunks })).toBe(waits)
})

it.each([
  { generationStatus: "success", ids: ["a"], waits: true },
  { generationStatus: "success", ids: ["a", "b"], waits: false },
  { generationStatus: "success", ids: [], waits: true },
  { generationStatus: "canceled", ids: [], waits: false }
] as const)("a $generationStatus message waits for $ids: $waits", ({ ids, waits, ...message }) => {
  // The message holds only "a". An id without a chunk here, such as "b", is enough to end the
  // waiting, while an empty list doesn't. A canceled message doesn't wait even then.
  const contentChunks = [confirmation("a")]
  expect(messageAwaitsTaskCallbackResults({ ...message, contentChunks }, ids)).toBe(waits)
})

it("gives up what a message waits for, and the calls that nobody can allow any more", () => {
  const answered = { ...confirmation("c"), result: { status: "submitted" as const, value: 1 } }
  // Only "a" has both a call and a pending callback. `call("b")` has no callback and `answered`
  // already has its result, so both must come out as they were.
  const chunks = [call("a"), call("b"), confirmation("a"), answered]
  const canceled = cancelPendingTaskCallbackChunks(chunks)
  // `toEqual` would let a key with the value undefined pass; this demands that the key itself is
  // gone.
  expect(canceled?.[0]).not.toHaveProperty("confirmationStatus")
  expect(canceled?.slice(1)).toEqual([
    call("b"),
    { ...confirmation("a"), result: { status: "canceled" } },
    answered
  ])
  expect(cancelPendingTaskCallbackChunks(null)).toBeNull()
})

describe("a coding session", () => {
  const messages = [answer(confirmation("x")), answer(confirmation("y"))]

  // An empty list and an absent one differ: the first means no callback at all, the second falls
  // back to the latest message's, "y". "gone" matches no chunk and is passed over.
  it.each([
    { when: "the agent names them", pendingCallbackIds: ["gone", "x"], waitsFor: "x" },
    { when: "the agent waits for nothing", pendingCallbackIds: [], waitsFor: undefined },
    { when: "the agent says nothing", pendingCallbackIds: undefined, waitsFor: "y" }
  ])("waits for one callback when $when", ({ pendingCallbackIds, waitsFor }) => {
    const callback = getPendingCodeSessionTaskCallback({ messages, pendingCallbackIds })
    expect(callback?.callbackId).toBe(waitsFor)
  })

  it("says what it asks", () => {
    // The description comes out trimmed, and an `is_destructive` of 1 doesn't count as true.
    expect(getPendingAskUserConfirmation(confirmation("x"))).toEqual({
      callbackId: "x",
      action: "send",
      description: "Sends it",
      isDestructive: false
    })
    expect(getPendingAskUserConfirmation(question([]))).toBeNull()
  })

  it("goes on with an answer before the agent has taken it", () => {
    // "z" belongs to no message and changes nothing. "y" turns the second message from idle to
    // generating, with its own time, 10, rather than 20.
    const [first, second] = applyOptimisticTaskCallbackResponses(messages, [
      {
        callbackId: "y",
        result: { confirmed: false, reason: "" },
        awaitingAcknowledgementSince: 10
      },
      { callbackId: "z", result: { confirmed: true }, awaitingAcknowledgementSince: 20 }
    ])
    // The very same object, not a copy: a message without an answer keeps its identity.
    expect(first).toBe(messages[0])
    expect(second).toMatchObject({ status: "generating", awaitingAcknowledgementSince: 10 })
    // `confirmed: false` becomes "deny". `toMatchObject` ignores further fields, so the empty
    // reason isn't checked here.
    expect(second?.contentChunks[0]).toMatchObject({
      result: { status: "submitted", value: { confirmation: "deny" } }
    })
  })
})
