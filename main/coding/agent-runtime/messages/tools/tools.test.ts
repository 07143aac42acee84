/*
 * Checks how effects, subagent results and approval callbacks turn into chunks. Most cases build
 * an entry with the shared fixtures, pass it through toolChunkFromEffect by way of chunkOf, and
 * compare only the fields that matter with toMatchObject. The tables go through commands, file
 * work, plain calls and subagents, so each row pins one branch of the builders. Results of server
 * tools go through entryChunks instead, because there one entry can give two chunks.
 */
import { expect, it } from "vitest"
import { anAgentResult, anEffect } from "../../fixtures/entries.ts"
import { entryChunks } from "../entryChunks.ts"
import { agentResultChunk } from "./agentResultChunk.ts"
import { effectIdsAwaitingApproval } from "./effectIdsAwaitingApproval.ts"
import { toolChunkFromEffect } from "./toolChunkFromEffect.ts"

/**
 * The id "e1" and the turn 7 are fixed here, and the expectations below look for both.
 */
const chunkOf = (
  kind: string,
  fields: Parameters<typeof anEffect>[2] = {},
  awaitsApproval = false
) => toolChunkFromEffect(anEffect("e1", kind, fields), 7, awaitsApproval)

const command = { command: "npm test", description: "" }
// Each row sets a state and the command result it must give. The running row has printed text that
// its result leaves out. The cancelled row has printed nothing, so the status itself becomes the
// error. The completed row has an empty stderr, which must add no break after "ok".
it.each([
  {
    when: "it runs",
    state: { status: "running" as const, outputText: "1 …" },
    result: { status: "running" }
  },
  {
    when: "it failed",
    state: { status: "failed" as const, error: { message: "No npm" } },
    result: { status: "failed", error: "No npm" }
  },
  {
    when: "it was stopped",
    state: { status: "cancelled" as const },
    result: { status: "failed", error: "cancelled" }
  },
  {
    when: "it printed to one stream",
    state: { status: "completed" as const, output: { stdout: "ok", stderr: "" } },
    result: { status: "success", output: "ok" }
  }
])("shows a command when $when", ({ state, result }) => {
  const chunk = chunkOf("shell", { input: command, state })
  expect(chunk).toMatchObject({
    type: "tool_call",
    turn: 7,
    publicMetadata: { harnessEffect: { kind: "shell" } },
    publicArguments: {
      content: "$ npm test",
      toolUIState: { type: "command", toolCallId: "e1", command: "npm test", result }
    }
  })
  // toMatchObject lets extra fields pass, so the absence of publicResult needs a check of its own.
  // The result of a command already stands in toolUIState.
  expect(chunk).not.toHaveProperty("publicResult")
})

const edit = { filePath: "/a.ts", oldString: "x", newString: "y" }
/**
 * Two changes in one input, the second ending in a break, show that the old strings are joined as
 * they are, into "x1\n".
 */
const twoEdits = { filePath: "/a.ts", changes: [edit, { oldString: "1\n", newString: "2\n" }] }
// Pairs of rows show the same kind before and after its output is known, or with different
// outputs. The read that is under way keeps its requested offset 5, while the finished one turns
// startLine 1 into offset 0 and takes the path from the output. The waiting edit shows search and
// replace texts; the finished one shows lines placed at startLine 3, where "x\n" is one line and
// "y\nz" is two.
it.each([
  {
    when: "a read is under way",
    kind: "file_read",
    input: { filePath: "/a.ts", offset: 5 },
    state: { status: "running" as const },
    operation: { type: "read", uri: "/a.ts", offset: 5, linesRead: 0 }
  },
  {
    when: "a read is done",
    kind: "file_read",
    input: { filePath: "a.ts" },
    state: {
      status: "completed" as const,
      output: { filePath: "/a.ts", numLines: 9, startLine: 1 }
    },
    operation: { type: "read", uri: "/a.ts", offset: 0, linesRead: 9 }
  },
  {
    when: "a file is new",
    kind: "file_write",
    input: { filePath: "/a.ts", content: "x" },
    state: { status: "completed" as const, output: { fileExisted: false } },
    operation: { type: "create", uri: "/a.ts", content: "x" }
  },
  {
    when: "a file is written anew",
    kind: "file_write",
    input: { filePath: "/a.ts", content: "x" },
    state: { status: "completed" as const, output: { fileExisted: true, previousContent: "w" } },
    operation: {
      type: "replace",
      uri: "/a.ts",
      fileContentBefore: "w",
      blocks: [{ search: "w", replace: "x" }]
    }
  },
  {
    when: "an edit waits",
    kind: "file_edit",
    input: twoEdits,
    state: { status: "blocked" as const },
    operation: {
      type: "replace",
      uri: "/a.ts",
      fileContentBefore: "x1\n",
      blocks: [
        { search: "x", replace: "y" },
        { search: "1\n", replace: "2\n" }
      ]
    }
  },
  {
    when: "an edit is done",
    kind: "file_edit",
    input: edit,
    state: {
      status: "completed" as const,
      output: { occurrences: [{ startLine: 3, oldText: "x\n", newText: "y\nz" }] }
    },
    operation: {
      type: "replace_preview",
      uri: "/a.ts",
      blocks: [{ oldStartLine: 3, oldLines: ["x"], newStartLine: 3, newLines: ["y", "z"] }]
    }
  }
])("shows the file when $when", ({ kind, input, state, operation }) => {
  expect(chunkOf(kind, { input, state })).toMatchObject({
    publicArguments: {
      content: "# /a.ts",
      toolUIState: { type: "file", toolCallId: "e1", operations: [operation] }
    }
  })
})

// These rows have no payload to draw, so the raw input and the result in words must show. The
// write lacks previousContent, the read has failed, and the other two kinds have no drawn form.
// For the fetched page the printed "Short" wins over the content "Long". The last row passes a
// string input through unchanged and formats an object output as indented JSON.
it.each([
  {
    when: "a write has no picture of what was there",
    kind: "file_write",
    input: { filePath: "/a.ts", content: "x" },
    state: { status: "completed" as const, output: { fileExisted: true } },
    chunk: { publicArguments: { filePath: "/a.ts" }, success: true, endTime: 1000 }
  },
  {
    when: "a read has failed",
    kind: "file_read",
    input: { filePath: "/a.ts" },
    state: { status: "failed" as const, error: { message: "Not there" } },
    chunk: { publicArguments: { filePath: "/a.ts" }, publicResult: "Not there", success: false }
  },
  {
    when: "a page was fetched, and printed something",
    kind: "web_fetch",
    input: { url: "https://example.com" },
    state: { status: "completed" as const, outputText: "Short", output: { content: "Long" } },
    chunk: { publicResult: "Short" }
  },
  {
    when: "a tool has its own form",
    kind: "mcp_tool",
    input: "x",
    state: {
      status: "completed" as const,
      output: { a: 1 },
      display: { warnings: [], approvalNote: "Allowed before" }
    },
    chunk: { publicArguments: "x", publicResult: '{\n  "a": 1\n}', approvalNote: "Allowed before" }
  }
])("shows call and result when $when", ({ kind, input, state, chunk }) => {
  expect(chunkOf(kind, { input, state })).toMatchObject(chunk)
})

const task = { agent: "explorer", task: "Look" }
/**
 * The display message is what gives the subagent its name, and so decides between the two subagent
 * forms.
 */
const spawned = {
  detail: { kind: "subagent" as const, toolName: "spawn", input: task, display: { message: "Ann" } }
}
// The four rows cross having a name with waiting for approval. A named subagent stays a
// subagent_task either way, and only its state changes. One without a name is a tool_call while
// the user is asked, and becomes a subagent_task once no approval is awaited.
it.each([
  {
    awaits: true,
    fields: spawned,
    chunk: { type: "subagent_task", state: "pending", agentName: "Ann" }
  },
  { awaits: false, fields: spawned, chunk: { type: "subagent_task", state: "running" } },
  {
    awaits: true,
    fields: { input: task },
    chunk: { type: "tool_call", confirmationStatus: "pending" }
  },
  { awaits: false, fields: { input: task }, chunk: { type: "subagent_task", task: "Look" } }
])("shows a subagent that waits for approval ($awaits) as $chunk", ({ awaits, fields, chunk }) => {
  // The status is blocked in every row, so the differences come from the approval flag and the
  // name alone.
  const state = { status: "blocked" as const }
  expect(chunkOf("subagent", { ...fields, state }, awaits)).toMatchObject(chunk)
})

it("shows the start of a background process", () => {
  // The output calls the id process_id, and the chunk must carry it as processId.
  const state = { status: "completed" as const, output: { process_id: "p1" } }
  const chunk = chunkOf("background_process", { input: { command: "npm run dev" }, state })
  expect(chunk).toMatchObject({
    type: "process_start",
    command: "npm run dev",
    processId: "p1",
    state: "done"
  })
})

it("shows a subagent that did not get to its end", () => {
  // Unlike toMatchObject, toEqual also fails on an unexpected field with a value, so this pins
  // that no error is told when there is no message.
  expect(agentResultChunk(anAgentResult("r1", "cancelled", { output: "Half" }))).toEqual({
    type: "subagent_task",
    id: "r1",
    agent: "explorer",
    task: "",
    state: "interrupted",
    outputText: "Half",
    startTime: 1000,
    endTime: 1000
  })
})

/**
 * Borrows the common entry fields from an effect and replaces what makes it a callback. The
 * related id stands on the entry and not in the detail, so the fallback in
 * effectIdsAwaitingApproval is what finds it.
 */
const callback = (relatedEntryId: string, status: "open" | "answered") => ({
  ...anEffect(relatedEntryId, "shell"),
  type: "callback" as const,
  callbackId: relatedEntryId,
  sessionId: "s1",
  relatedEntryId,
  detail: {
    kind: "approval" as const,
    effect: { toolName: "Bash", kind: "shell" },
    choices: [],
    requiredPermissions: []
  },
  state: { status }
})

it("knows which steps the user is asked about", () => {
  // Moves the related id from the entry into the detail, so "c" can be found only there.
  const { relatedEntryId, detail, ...ask } = callback("c", "open")
  const named = { ...ask, detail: { ...detail, relatedEntryId } }
  // The answered "b" must be missing, and a Set keeps the order of insertion, so the ids compare
  // as a plain list.
  expect([
    ...effectIdsAwaitingApproval([callback("a", "open"), callback("b", "answered"), named])
  ]).toEqual(["a", "c"])
})

const chunksOfServerTool = (fields: Parameters<typeof anEffect>[2]) =>
  entryChunks(anEffect("e1", "mcp_tool", fields), 7, false)

it("shows a server's result in the app that goes with it", () => {
  // These two fields must come back unchanged under mcp_meta, beside the printed "3" that serves
  // as publicResult.
  const result = { structuredContent: { total: 3 }, _meta: { seen: true } }
  const app = { server: "budget", resourceUri: "ui://budget" }
  const state = { status: "completed" as const, output: { ...result, app }, outputText: "3" }
  // With pluginName the provider becomes a plugin that still names its server; without it, the
  // provider is the server alone. The cast lets this kind fit the type of the field.
  const detail = { kind: "mcp_tool" as never, toolName: "split", pluginName: "p" }
  expect(chunksOfServerTool({ state })).toMatchObject([
    { type: "tool_call", publicResult: "3", publicMetadata: { mcp_meta: result } },
    {
      type: "mcp_app_resource",
      toolCallId: "e1",
      uri: "ui://budget",
      provider: { type: "mcp_server", server: "budget" }
    }
  ])
  expect(chunksOfServerTool({ state, detail })[1]).toMatchObject({
    provider: { type: "plugin", pluginName: "p", server: "budget" }
  })
  // The same output without an app gives the tool call alone.
  expect(chunksOfServerTool({ state: { status: "completed", output: result } })).toHaveLength(1)
})
