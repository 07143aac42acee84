/*
 * Checks both ends of a confirmation: how answered callbacks are shown, and when a message still
 * waits for the user. Two calls, each with its own callback, serve both.
 */
import { expect, it } from "vitest"
import type { ContentChunk } from "#shared/records/chat/index.ts"
import { messageAwaitsToolCallConfirmations } from "../../asking/index.ts"
import { markTaskCallbacksSubmitted } from "./markTaskCallbacksSubmitted.ts"

const call = (id: string): ContentChunk => ({
  type: "tool_call",
  id,
  name: "send",
  isDone: false,
  confirmationStatus: "pending"
})
/**
 * Tied to its call by `taskCallId`; its own id is derived from that, so call `1` is asked about by
 * `asks 1`.
 */
const callback = (taskCallId: string): ContentChunk => ({
  type: "task_callback",
  callbackId: `asks ${taskCallId}`,
  callbackName: "ask_user_confirmation",
  input: { taskCallId, taskName: "send" },
  result: { status: "pending" }
})
const contentChunks = [call("1"), callback("1"), call("2"), callback("2")]

it("shows answered callbacks as submitted, and their calls as allowed", () => {
  const submittedResultsByCallbackId = new Map([["asks 1", "allow"]])
  const marked = markTaskCallbacksSubmitted({ contentChunks, submittedResultsByCallbackId })
  expect(marked?.[0]).not.toHaveProperty("confirmationStatus")
  expect(marked?.[1]).toMatchObject({ result: { status: "submitted", value: "allow" } })
  // The second pair was not answered and must stay as it was.
  expect(marked?.slice(2)).toEqual(contentChunks.slice(2))
})

const answer = { contentChunks, generationStatus: "in-progress" as const }
// The shown message is the same in each row, so what differs is the cached one and the ids asked
// about. One id without a pending call, here `3`, is enough to stop waiting.
it.each([
  { when: "all are pending", cachedMessage: answer, toolCallIds: ["1", "2"], waits: true },
  { when: "one is unknown", cachedMessage: answer, toolCallIds: ["1", "3"], waits: false },
  { when: "the message has gone", cachedMessage: undefined, toolCallIds: ["1"], waits: false },
  {
    when: "the answer was canceled since",
    cachedMessage: { ...answer, generationStatus: "canceled" as const },
    toolCallIds: ["1"],
    waits: false
  }
])("still waits for the user: $when", ({ waits, ...row }) => {
  expect(messageAwaitsToolCallConfirmations({ ...row, shownMessage: answer })).toBe(waits)
})
