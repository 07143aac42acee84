/*
 * Follows chunks from the message model to the shown parts and compares most results as a short
 * string. Small makers build the chunks, describe turns parts into words, read stops after the
 * narration, and show goes through getShownParts as for a finished answer. Further cases check
 * that parts keep their identity, when work is shown ahead, and how changes of knowledge and
 * workflows are found.
 */
import { expect, it } from "vitest"
import type { ChunkOf, ContentChunk } from "#shared/records/chat/index.ts"
import {
  type MessagePart,
  processAssistantMessageChunks,
  appendOptimisticWorkingStepsPart,
  hasKnowledgeFileChange,
  narrateWorkingStepParts
} from "../message-model/index.ts"
import { getShownParts } from "./getShownParts.ts"

const text = (text: string): ContentChunk => ({ type: "text", text })
/**
 * A thought is a text chunk too; only its context tells it apart.
 */
const thought = (text: string): ContentChunk => ({
  type: "text",
  text,
  _context: { type: "reasoning" }
})
const call = (id: string, fields: Partial<ChunkOf<"tool_call">> = {}): ContentChunk => ({
  type: "tool_call",
  id,
  name: "web_search",
  isDone: true,
  ...fields
})
const callback = (status: "pending" | "canceled"): ContentChunk => ({
  type: "task_callback",
  callbackId: status,
  callbackName: "ask_user_permission",
  input: {},
  result: { status }
})

/** An answer in a few words: "[call, commentary: Now the prices.] Cheese." */
const describe = (parts: readonly MessagePart[]): string =>
  parts
    .map((part) => {
      if (part.type === "text") return part.text
      if (part.type !== "working_step") return `<${part.type}>`
      // A tool call is told by its id alone, so [a, b] means one group with two calls, while [a]
      // [b] means two groups.
      const steps = part.steps.map(({ type, id, content }) =>
        type === "toolCall" ? id : `${type}: ${content}`
      )
      return `[${steps.join(", ")}]`
    })
    .join(" ")

/**
 * Here an answer grows unless told otherwise, whereas the table below passes false by default.
 */
const read = (contentChunks: readonly ContentChunk[], isGenerating = true) =>
  narrateWorkingStepParts(processAssistantMessageChunks({ contentChunks }), isGenerating)

const show = (contentChunks: readonly ContentChunk[], isReadOnly = false) =>
  getShownParts({
    contentChunks,
    generationStatus: "success",
    locale: "en",
    isGenerating: false,
    isLastMessage: true,
    isReadOnly
  }).map(({ part }) => part)

// In the first row the blank text between a and b is dropped and the groups around it join. In the
// second "Now the" is held back, since the answer still grows and more steps may follow. In the
// last one the unknown chunk and the call with a parent leave no part, so A and B become one text.
it.each<{ when: string; chunks: ContentChunk[]; isGenerating?: boolean; shown: string }>([
  {
    when: "it says something between its steps",
    chunks: [text("Let me see."), call("a"), text(" \n"), call("b"), text("Cheese.")],
    shown: "[commentary: Let me see., a, b] Cheese."
  },
  {
    when: "nobody knows yet what a text is",
    chunks: [call("a"), text("Now the"), thought("Hm")],
    isGenerating: true,
    shown: "[a, reasoning: Hm]"
  },
  {
    when: "a text is too long for a remark",
    chunks: [text("# Prices\n\nAll"), call("a")],
    isGenerating: true,
    shown: "# Prices\n\nAll [a]"
  },
  {
    when: "it only thinks after a text",
    chunks: [text("Cheese."), thought("Done")],
    shown: "Cheese. [reasoning: Done]"
  },
  {
    when: "it asks",
    chunks: [text("May I?"), call("a", { confirmationStatus: "pending" })],
    isGenerating: true,
    shown: "May I? <tool_call_confirmation_step>"
  },
  {
    when: "there is more than it shows",
    chunks: [
      text("A"),
      { type: "(other)", of: "later" },
      text("B"),
      call("inner", { parent: "a" })
    ],
    shown: "AB"
  }
])("tells an answer when $when", ({ chunks, isGenerating = false, shown }) => {
  expect(describe(read(chunks, isGenerating))).toBe(shown)
})

it.each([
  { when: "it was stopped", generationStatus: "canceled", states: ["interrupted", "interrupted"] },
  { when: "it ended", generationStatus: "success", states: ["interrupted", undefined] }
] as const)("says which calls nobody finished when $when", ({ generationStatus, states }) => {
  // The canceled confirmation names the call it was for, which marks that call in both rows; the
  // other call is marked only when the answer was canceled.
  const confirmation: ContentChunk = {
    type: "task_callback",
    callbackId: "confirm",
    callbackName: "ask_user_confirmation",
    input: { taskCallId: "unconfirmed", taskName: "send" },
    result: { status: "canceled" }
  }
  const running = { isDone: false }
  const contentChunks = [call("unconfirmed", running), call("running", running), confirmation]
  const place = { locale: "en", isGenerating: false, isLastMessage: true }
  // Both calls are neighbours and form one group, so the first part holds both steps.
  const [shown] = getShownParts({ contentChunks, generationStatus, ...place })
  const steps = shown?.part.type === "working_step" ? shown.part.steps : []
  expect(steps.map(({ isInterrupted }) => (isInterrupted ? "interrupted" : undefined))).toEqual(
    states
  )
})

// A submitted confirmation leaves no part, so the calls on both sides join; a pending one stays
// between them.
it.each([
  { status: "submitted", shown: "[a, b]" },
  { status: "pending", shown: "[a] <task_callback> [b]" }
] as const)("tells of calls in one group once they are allowed: $status", ({ status, shown }) => {
  const confirmation = { ...callback("canceled"), result: { status, value: {} } } as ContentChunk
  expect(describe(show([call("a"), confirmation, call("b")]))).toBe(shown)
})

// Where the question can be answered its callback part is left out of the answer; in a read-only
// place it stays.
it.each([
  { when: "it can be answered", isReadOnly: false, shown: "When?" },
  { when: "nobody may answer here", isReadOnly: true, shown: "When? <task_callback>" }
])("leaves an open question to its card when $when", ({ isReadOnly, shown }) => {
  const question = { ...callback("pending"), callbackName: "ask_user_question" } as ContentChunk
  expect(describe(show([text("When?"), question], isReadOnly))).toBe(shown)
})

it("puts citations into the text, with the place of their chunk", () => {
  const [part] = processAssistantMessageChunks({
    contentChunks: [text("So."), { type: "reference", referenceIds: [7] }, text(" Yes.")]
  })
  // The reference lies inside one text part, between the two texts. The attributes of the element
  // are left open.
  expect(part).toMatchObject({
    text: expect.stringMatching(/^So\.<custom-element .*<\/custom-element> Yes\.$/)
  })
})

it("keeps the parts that a streamed piece leaves alone", () => {
  // The texts after b make one answer, "# Prices, all of", and "Now b." becomes a remark between
  // the calls, so there are two parts.
  const before = [call("a"), text("Now b."), call("b"), text("# Prices"), text(", all of")]
  const [steps, answer] = read(before)
  const [sameSteps, grownAnswer] = read([...before.slice(0, -1), text(", all of them")])
  // toBe asks for the same object: the group must survive a change in the text behind it, and also
  // a second reading of the older chunks.
  expect(sameSteps).toBe(steps)
  expect(grownAnswer).not.toBe(answer)
  expect(read(before)[0]).toBe(steps)
})

// A callback at the end is not enough; one that is pending anywhere before it stops the work
// ahead.
it.each([
  { when: "nothing is there yet", chunks: [], grows: true },
  { when: "a callback was given up", chunks: [callback("canceled")], grows: true },
  {
    when: "another one still waits",
    chunks: [callback("pending"), callback("canceled")],
    grows: false
  },
  { when: "it speaks", chunks: [text("Cheese.")], grows: false }
])("shows work ahead or not when $when", ({ chunks, grows }) => {
  const parts = processAssistantMessageChunks({ contentChunks: chunks })
  const active = appendOptimisticWorkingStepsPart(parts, { isActive: true })
  expect(active).toEqual(grows ? [...parts, { type: "working_step", steps: [] }] : parts)
  // Without activity the very same list comes back, not a copy.
  expect(appendOptimisticWorkingStepsPart(parts, { isActive: false })).toBe(parts)
})

it.each([
  { type: "create", uri: "knowledge://team/prices.md", isDone: true, hasChanged: true },
  { type: "create", uri: "knowledge://team/prices.md", isDone: false, hasChanged: false },
  { type: "create", uri: "/home/prices.md", isDone: true, hasChanged: false },
  { type: "read", uri: "knowledge://team/prices.md", isDone: true, hasChanged: false }
])("sees a change of the knowledge: $type $uri", ({ type, uri, isDone, hasChanged }) => {
  // A create needs the content; for a read the schema drops it as an unknown key.
  const operations = [{ type, uri, content: "" }]
  const publicArguments = { type: "tool", toolUIState: { type: "file", operations } }
  expect(hasKnowledgeFileChange([call("a", { isDone, publicArguments })])).toBe(hasChanged)
})

const version = { workflowVersionId: "w" }
/**
 * The workflow has no name here, and an older chunk without one gives no part.
 */
const requested = { toolCallName: "call_workflow", arguments: { type: "value", value: version } }

// A call whose arguments name no workflow stays an ordinary step, and of two calls only the last
// becomes the workflow.
it.each([
  { when: "calls", chunks: [call("a", { toolType: "workflow", publicArguments: version })] },
  {
    when: "calls twice: the last one counts",
    chunks: ["a", "b"].map((id) => call(id, { toolType: "workflow", publicArguments: version })),
    shown: "[a] <workflow>"
  },
  { when: "calls nothing", chunks: [call("a", { toolType: "workflow" })], shown: "[a]" },
  {
    when: "waits for",
    chunks: [
      {
        ...callback("pending"),
        callbackName: "delegate_workflow_execution",
        input: { ...version, executionId: "run" }
      }
    ]
  },
  {
    when: "once asked for",
    chunks: [
      {
        ...requested,
        type: "execute_tool",
        arguments: { type: "value", value: { ...version, workflowName: "Weekly" } }
      }
    ]
  },
  {
    when: "once asked for without a name",
    chunks: [{ ...requested, type: "execute_tool" }],
    shown: ""
  }
])("shows the workflow that an answer $when", ({ chunks, shown = "<workflow>" }) => {
  expect(describe(read(chunks as readonly ContentChunk[]))).toBe(shown)
})
