import { expect, it, vi } from "vitest"
import type { StatePatch } from "#shared/helpers/state-patch/index.ts"
import type { WorkflowExecutionState, WorkflowRunEvent } from "#shared/records/workflows/index.ts"
import {
  getWorkflowToolCall,
  type WorkflowToolCall,
  getRequestedWorkflowFromLegacyExecuteToolChunk
} from "../../message-model/index.ts"
import { aRun, aStep, startedAtTimestamp } from "../examples/aRun.ts"
import { applyPatches } from "./applyPatches.ts"
import { categorizeTodoList } from "./categorizeTodoList.ts"
import { getPendingChatInputWorkflowStart } from "./chatBoxInput.ts"
import { getDisplayStatus } from "./runStatus.ts"
import { takeRunEvent, takeRunEvents } from "./takeRunEvent.ts"
import { buildOptimisticHumanInputState } from "./waitingStep.ts"

type Patch = StatePatch<WorkflowExecutionState>

/**
 * A whole state, which replaces whatever was there. Its input is the text that later appends
 * extend.
 */
const root = (input: string): Patch => ({ op: "replace", path: "/", value: aRun([], { input }) })
const append = (value: string): Patch => ({ op: "append", path: "/input", value })

/** What has become of a run's input, and its mark. */
const follow = (...events: WorkflowRunEvent[]) => {
  // Starts from null, as a page does that has heard nothing yet.
  const state = events.reduce<WorkflowExecutionState | null>(takeRunEvent, null)
  // It makes no difference whether they come together.
  expect(takeRunEvents(null, events)).toEqual(state)
  return [state?.input, state?.data.lastBrokerSequence]
}

// The mark is the highest number taken so far, and numbered events at or below it are skipped. In
// the last row the second 5 is a repeat, so its "b" is missing: "a", "c" and "d" give "acd". An id
// that is no number is still taken, and after "x" even the lower 1 counts, giving "abc" and the
// mark 1. An empty id is taken too, but leaves the mark at 5.
it.each([
  { when: "an event comes again", ids: ["5", "5"], input: "a", mark: 5 },
  { when: "an older one comes late", ids: ["5", "4"], input: "a", mark: 5 },
  { when: "the next one comes", ids: ["5", "6"], input: "ab", mark: 6 },
  { when: "one has no number", ids: ["5", "x", "1"], input: "abc", mark: 1 },
  { when: "one has no id", ids: ["5", ""], input: "ab", mark: 5 },
  { when: "more come together", ids: ["5", "5", "6", "7"], input: "acd", mark: 7 }
])("keeps its place when $when", ({ ids, input, mark }) => {
  const patches = [[root("a")], [append("b")], [append("c")], [append("d")]]
  // The patch goes by position and not by id, so a repeated id brings a different letter and would
  // show up if it were taken.
  expect(follow(...ids.map((id, index) => ({ id, data: patches[index]! })))).toEqual([input, mark])
})

it("takes nothing more once it is over, not even a whole state", () => {
  const end: Patch = { op: "replace", path: "/data/status", value: "canceled" }
  // The ids are 0, 1 and 2. Event 1 cancels the run, so the state in event 2 is ignored and the
  // mark stays at 1.
  const events = [[root("a")], [end], [root("b")]]
  expect(follow(...events.map((data, index) => ({ id: String(index), data })))).toEqual(["a", 1])
})

it("changes the last whole state of a batch with all of its patches", () => {
  // The last whole state, "a", is the base, so both "z" and "x" are gone. The append of "b" stands
  // before it and still counts, then "c" follows: "abc".
  const batch = [append("b"), root("x"), root("a"), append("c")]
  expect(applyPatches(aRun([], { input: "z" }), batch)?.input).toBe("abc")
  const warn = vi.spyOn(console, "warn").mockReturnValue()
  // With neither a state nor a whole one in the batch there is nothing to change, so the result
  // stays null and a warning is logged.
  expect(applyPatches(null, [append("b")])).toBeNull()
  expect(warn).toHaveBeenCalledWith("No state to apply patch to")
})

const toolCall = (publicResult?: unknown): WorkflowToolCall => ({
  type: "tool_call",
  id: "1",
  name: "call_workflow",
  isDone: true,
  publicArguments: { workflowVersionId: "w" },
  publicResult
})
const waits = aStep("wait_for_input", { status: "running" })
const works = aStep("working", { status: "running" })

// A finished result in the message outranks the state, which by default still has a running step.
// Among running steps the later one decides: work then wait is waiting, wait then work is in
// progress.
it.each([
  { when: "the message says it is done", call: { status: "completed" }, status: "done" },
  { when: "the message says it timed out", call: { status: "timeout" }, status: "failed" },
  { when: "the message says it goes on", call: { status: "running" }, status: "in_progress" },
  { when: "it waits", state: aRun([works, waits]), status: "waiting_for_input" },
  { when: "it works", state: aRun([waits, works]), status: "in_progress" },
  { when: "it took too long", state: aRun([], { status: "timed_out" }), status: "failed" },
  { when: "nothing is known", state: null, status: "in_progress" },
  { when: "it needs a form", state: null, inputSchema: {}, status: "waiting_for_input" }
] as const)("shows $status when $when", (example) => {
  // Defaults replace undefined but not null, so the rows with a null state really test an unknown
  // one.
  const { call, state = aRun([works]), inputSchema = null, status } = { call: null, ...example }
  expect(getDisplayStatus(call && toolCall(call), { inputSchema }, "run", state)).toBe(status)
})

it("answers the step that waits, and no other", () => {
  // Both steps are running, so the status alone does not tell which of them may be answered.
  const state = aRun([works, waits])
  const answered = buildOptimisticHumanInputState(state, waits.id, { type: "string" }, "yes")
  expect(answered?.stepsById[waits.id]).toEqual({
    id: waits.id,
    type: "wait_for_input",
    status: "success",
    result: { input_schema: { type: "string" }, input: "yes" },
    startedAtTimestamp,
    endedAtTimestamp: expect.any(Number) as number
  })
  // The untouched step is the same object, not an equal copy.
  expect(answered?.stepsById[works.id]).toBe(works)
  // A step of another type and an unknown id both give null, on which WorkflowRun keeps the state
  // it had.
  for (const id of [works.id, "other"]) {
    expect(buildOptimisticHumanInputState(state, id, {}, "yes")).toBeNull()
  }
})

it("sorts the list by what is left to do", () => {
  const items = (["done", "todo", "failed", "in_progress", "todo"] as const).map(
    (status, index) => ({ title: String(index), status })
  )
  expect(categorizeTodoList({ todoList: { items } })).toEqual({
    ongoing: [items[3]],
    settled: [items[0], items[2]],
    pending: [items[1], items[4]]
  })
  expect(categorizeTodoList(null)).toBeUndefined()
})

/**
 * The 7 among the examples is no text, so it must be missing from the suggestions.
 */
const message = { type: "string", description: "Which week?", examples: ["This one", 7] }

// Rows without a type expect the form. An extra field, a pattern, an enum or missing properties
// are each enough to rule out the composer.
it.each([
  { when: "it takes nothing", inputSchema: null, type: undefined },
  { when: "it takes a text", properties: { message }, type: "chat-box" },
  { when: "it takes more", properties: { message, till: message }, type: "in-chat" },
  { when: "its text is checked", properties: { message: { ...message, pattern: "x" } } },
  { when: "its text is chosen", properties: { message: { ...message, enum: ["x"] } } },
  { when: "it has no fields", properties: undefined }
])("asks in the composer only for one plain text: $when", ({ properties, ...example }) => {
  // The spread also copies a type that is explicitly undefined, so the first row expects no start
  // at all instead of the default.
  const { inputSchema, type } = {
    inputSchema: { type: "object", properties },
    type: "in-chat",
    ...example
  }
  const start = getPendingChatInputWorkflowStart({ workflowVersionId: "w", inputSchema }, "last")
  expect(start?.type).toBe(type)
  // The other rows are done here; a description and suggestions exist for the composer alone.
  if (start?.type !== "chat-box") return
  expect(start).toMatchObject({ queryDescription: "Which week?", suggestions: ["This one"] })
})

it("runs the last workflow that an answer names, or none", () => {
  const chunk = (publicArguments: Record<string, unknown>) => ({
    ...toolCall(),
    toolType: "workflow",
    publicArguments
  })
  const named = chunk({ workflowVersionId: "w" })
  // The later call has no workflow tool type, so it is passed over and the earlier one is found.
  expect(getWorkflowToolCall({ contentChunks: [named, toolCall()] })).toEqual(named)
  // The last workflow call names no version. The result is null, with no falling back to the one
  // before.
  expect(getWorkflowToolCall({ contentChunks: [named, chunk({})] })).toBeNull()
  expect(getWorkflowToolCall({ contentChunks: null })).toBeNull()
})

it.each([
  { value: { workflowVersionId: "w", workflowName: "Weekly" }, isFound: true },
  { value: { workflowVersionId: "w", workflowName: 7 }, isFound: false },
  { toolCallName: "other", value: { workflowVersionId: "w", workflowName: "x" }, isFound: false },
  { type: "none", isFound: false }
])("reads what older answers ask for: $isFound", ({ isFound, ...example }) => {
  // Each row overrides just what it tests: a name that is no string, another tool, or arguments
  // that hold no value.
  const { toolCallName, type, value } = { toolCallName: "call_workflow", type: "value", ...example }
  const chunk = { toolCallName, arguments: { type, value } }
  expect(getRequestedWorkflowFromLegacyExecuteToolChunk(chunk)).toEqual(isFound ? value : null)
})
