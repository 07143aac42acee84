/*
 * Checks how the chunks of a message become what is shown, for the agent's answers, its plans and
 * the user's own content. Small builders make the chunks, convert runs them through with fixed
 * surroundings, and outline cuts the result down to kinds and states that a table can list. The
 * cases after the table look at what such an outline hides: joined text, the name of a callback,
 * the identity of steps, the time of a second reading and the ids of plan items.
 */
import { expect, it } from "vitest"
import { busyMs } from "#scripts/measure.ts"
import type { ContentChunk } from "#shared/service/code/chunks.ts"
import type { HarnessStep } from "../../../talk/steps/index.ts"
import type { SessionMessage } from "../../session-records/index.ts"
import type { CodeMessagePart } from "./displayParts.ts"
import { getAssistantMessageContent } from "./getAssistantMessageContent.ts"
import { toCodeAssistantMessageParts } from "./toCodeAssistantMessageParts.ts"
import { toCodeTodoLists } from "./todoLists.ts"
import { getMessageAttachmentChunks, getUserMessageContentParts } from "./userContent.ts"

const text = (words: string): ContentChunk => ({ type: "text", text: words })
const thought = (words: string, contextId: string): ContentChunk => ({
  type: "text",
  text: words,
  _context: { type: "reasoning", contextId, startTime: 1, endTime: 2 }
})
/**
 * The fields come last, so a case can override any default, such as name or isDone.
 */
const call = (id: string, fields: object): ContentChunk => ({
  type: "tool_call",
  toolType: "raw",
  id,
  name: "shell",
  isDone: true,
  ...fields
})
/**
 * isDone follows from the result: status "running" gives false, while another status, or none,
 * gives true.
 */
const command = (id: string, result: object): ContentChunk =>
  call(id, {
    isDone: !("status" in result) || result.status !== "running",
    publicArguments: {
      type: "tool",
      content: "$ npm test",
      toolUIState: { type: "command", toolCallId: id, command: "npm test", result }
    }
  })
/**
 * The id serves as the uri too, so files with different ids are different files.
 */
const file = (id: string, operation: object, fields: object = {}): ContentChunk =>
  call(id, {
    publicArguments: {
      type: "tool",
      content: `# ${id}`,
      toolUIState: { type: "file", toolCallId: id, operations: [{ uri: id, ...operation }] }
    },
    ...fields
  })
const read = (id: string, fields?: object) =>
  file(id, { type: "read", offset: 0, linesRead: 9 }, fields)
const change = (id: string) => file(id, { type: "delete" })
const callback = (callbackId: string, status: "pending" | "canceled"): ContentChunk => ({
  type: "task_callback",
  callbackId,
  callbackName: "ask_user_question",
  input: {},
  result: { status }
})
/**
 * The status is "submitted" for a yes and a no alike; only the optionId tells them apart.
 */
const wish = (callbackId: string, optionId: string): ContentChunk => ({
  type: "task_callback",
  callbackId,
  callbackName: "ask_user_permission",
  input: {},
  result: { status: "submitted", value: { optionId } }
})

/**
 * Not generating unless a case says so, which is why a command left running shows as interrupted.
 */
const convert = (contentChunks: readonly ContentChunk[], isGenerating = false) =>
  toCodeAssistantMessageParts({
    contentChunks,
    isGenerating,
    localMcpApps: "unsupported",
    messageId: "m"
  })
/**
 * An inner array is a group of steps, and an empty one is the group added while the agent goes on.
 * A text gives its words, and other parts only their type.
 */
const outline = (parts: readonly CodeMessagePart[]) =>
  parts.map((part) => {
    if (part.type === "harness_steps")
      return part.steps.map(({ kind, state }) => `${kind} ${state}`)
    return part.type === "text" ? part.text : part.type
  })

/**
 * The field named of completes the title of the test, "shows ...".
 */
interface Answer {
  readonly of: string
  readonly chunks: readonly ContentChunk[]
  readonly isGenerating?: boolean
  readonly shown: readonly (string | readonly string[])[]
}
// For the neighbouring files, four calls give three steps: the reads of a and b merge, the
// deletion of c parts them from d. If one of two merged reads fails, the single step counts as
// failed.
it.each<Answer>([
  {
    of: "the updates of a command as one step",
    chunks: [
      command("a", { status: "running" }),
      read("r"),
      command("a", { status: "success", output: "ok" })
    ],
    shown: [["command_tool done", "read_file done"]]
  },
  {
    of: "neighbouring files as one step",
    chunks: [read("a"), read("b"), change("c"), read("d")],
    shown: [["read_file done", "write_file done", "read_file done"]]
  },
  {
    of: "a failed file among others",
    chunks: [read("a", { success: false }), read("b", { success: true })],
    shown: [["read_file failed"]]
  },
  {
    of: "files apart that a thought has parted",
    chunks: [read("a"), thought("Hm", "t"), read("b")],
    shown: [["read_file done", "reasoning done", "read_file done"]]
  },
  {
    of: "what it says on the way among its steps",
    chunks: [text("Let me look."), read("a"), text("  "), change("b"), text("Done.")],
    shown: [["commentary done", "read_file done", "write_file done"], "Done."]
  },
  {
    of: "only how the last text goes on",
    isGenerating: true,
    chunks: [read("a"), text("All is well."), thought("Hm", "t")],
    shown: [["read_file done", "reasoning done"]]
  },
  {
    of: "the work that goes on after an answer",
    isGenerating: true,
    chunks: [read("a"), callback("q", "canceled")],
    shown: [["read_file done"], "task_callback", []]
  },
  {
    of: "all that was allowed as one piece of work, and a no where it was said",
    chunks: [read("a"), wish("p", "approve"), change("b"), wish("q", "deny"), read("c")],
    shown: [["read_file done", "write_file done"], "task_callback", ["read_file done"]]
  },
  {
    of: "no such work while a question is open",
    isGenerating: true,
    chunks: [callback("p", "pending"), callback("q", "canceled")],
    shown: ["task_callback", "task_callback"]
  },
  {
    of: "what a dead session left running as interrupted",
    chunks: [command("a", { status: "running" }), call("b", { name: "lint", isDone: false })],
    shown: [["command_tool interrupted", "tool_call interrupted"]]
  },
  {
    of: "neither broken elements nor kinds that it does not know",
    chunks: [
      {
        type: "custom_element",
        element: { type: "render_component", attributes: { component: 1 } }
      },
      { type: "hologram", depth: 3 } as unknown as ContentChunk
    ],
    shown: []
  }
])("shows $of", ({ chunks, isGenerating, shown }) => {
  // Rows without isGenerating pass undefined, which the default of convert turns into false.
  expect(outline(convert(chunks, isGenerating))).toEqual(shown)
})

it("joins the pieces of one thought", () => {
  // Contexts a, a and b make two thoughts: "The ti" and "de." join, while "Next." stays by itself.
  const [group] = convert([thought("The ti", "a"), thought("de.", "a"), thought("Next.", "b")])
  const steps = group?.type === "harness_steps" ? group.steps : []
  expect(steps).toMatchObject([{ content: "The tide." }, { content: "Next." }])
})

it("says what the last group waits for", () => {
  // The heading stands as a part of its own although work follows it, so there are four parts:
  // group, text, group, callback. Only the group at index 2 gets the name.
  const parts = convert([read("a"), text("# One"), change("b"), callback("q", "pending")], true)
  expect(parts.map((part) => "pendingCallbackName" in part && part.pendingCallbackName)).toEqual([
    false,
    false,
    "ask_user_question",
    false
  ])
})

const noWork = { backgroundProcesses: [], subagents: [], localMcpApps: "unsupported" } as const
/**
 * Goes through getAssistantMessageContent, as the thread does, and flattens all groups into one
 * list of steps.
 */
const stepsOf = (contentChunks: ContentChunk[]): readonly HarnessStep[] => {
  const message: Pick<SessionMessage, "id" | "contentChunks"> = { id: "m", contentChunks }
  const { parts } = getAssistantMessageContent(message, { ...noWork, isGenerating: true })
  return parts.flatMap((part) => (part.type === "harness_steps" ? part.steps : []))
}

it("keeps the steps that an update does not touch", () => {
  const chunks = [read("a"), read("b"), command("c", { status: "success", output: "ok" })]
  const before = stepsOf(chunks)
  // The second list holds the same chunk objects, which the caches need; chunks built anew would
  // not test them. The reads of a and b form step 0, the command is step 1.
  const after = stepsOf([...chunks, change("d")])
  // toBe asks for the same object, where toEqual would also pass for an equal copy.
  expect(after[0]).toBe(before[0])
  expect(after[1]).toBe(before[1])
})

it("reads a long turn again with every word of it", () => {
  // Every fiftieth chunk is a command, which makes 100 commands with 49 reads after each, so both
  // merging and grouping have much to do.
  const chunks = Array.from({ length: 5000 }, (_, place) =>
    place % 50 === 0 ? command(`${place}`, { status: "success", output: "ok" }) : read(`${place}`)
  )
  // Fills the caches first, so that the measured run is a second reading with one more text.
  stepsOf(chunks)
  expect(busyMs(() => stepsOf([...chunks, text("So")]))).toBeLessThan(500)
})

/**
 * The id is left out when none is given, so that the item gets one derived from its content.
 */
const todo = (content: string, status = "pending", id?: string) => ({
  content,
  status,
  ...(id && { id })
})
const plan = (todos: readonly object[], fields: object = {}) =>
  call("p", {
    name: "todo_write",
    publicMetadata: { harnessEffect: { kind: "todo" } },
    publicArguments: { todos },
    ...fields
  })

it("tells two equal items of a plan apart, and the same ones in the next plan", () => {
  const [list] = toCodeTodoLists([
    plan([todo("Sail"), todo("Sail"), todo("Rest", "completed", "own")])
  ])
  // Both items named "Sail" share a hash, and the count of earlier ones ends their ids with 0 and
  // 1. An id of the agent's own is kept.
  const ids = list?.items.map(({ id }) => id)
  expect(ids).toEqual([
    expect.stringMatching(/^sdk-todo-.+-0$/),
    expect.stringMatching(/^sdk-todo-.+-1$/),
    "own"
  ])
  expect(list?.isTerminal).toBe(false)
  // The status has no share in the id, so "Sail" keeps its first id when it is done. "done" is
  // read as completed, and with nothing else on the list the plan is terminal.
  expect(toCodeTodoLists([plan([todo("Sail", "done")])])[0]).toMatchObject({
    isTerminal: true,
    items: [{ id: ids?.[0], displayStatus: "completed" }]
  })
})

it("shows a plan in the thread only while it is none", () => {
  // A call that still writes gives no list yet, even though its arguments can already be read.
  const running = plan([todo("Sail")], { isDone: false })
  expect(toCodeTodoLists([running])).toEqual([])
  expect(outline(convert([plan([todo("Sail")])]))).toEqual([])
  // Arguments that fit neither schema make no plan, so the call stays visible as a step.
  expect(outline(convert([plan([{ wrong: true }])]))).toEqual([["tool_call done"]])
})

it("shows what a user has put into a message", () => {
  const chunks: ContentChunk[] = [
    text("See "),
    { type: "resource_id", subType: "skill", id: "s", name: "" },
    { type: "resource_id", subType: "connector", id: "c" },
    { type: "resource_id", subType: "attachment", id: "f" },
    { type: "resource_link", uri: "file:///notes.md" }
  ]
  // The skill's empty name gives no preview, and the two files are missing here because they count
  // as attachments.
  expect(getUserMessageContentParts(chunks, [{ connectorId: "c", display: "Notes" }])).toEqual([
    { type: "text", text: "See " },
    { type: "skill", skillId: "s" },
    { type: "connector", connectorId: "c", preview: "Notes" }
  ])
  const preview = { mimeType: "text/plain", name: "tides.txt", size: 3, uri: "blob:1" }
  // The attachment finds its preview by the id "f", and resourceId does not go along. The link has
  // no preview under its uri and comes back unchanged.
  expect(getMessageAttachmentChunks(chunks, [{ ...preview, resourceId: "f" }])).toEqual([
    { ...chunks[3], preview },
    chunks[4]
  ])
})
