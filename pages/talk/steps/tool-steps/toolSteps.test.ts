/*
 * Runs one table of tool calls through specializeToolStep and compares what comes out. Each row
 * holds a title, a call built by the helper below, and the fields expected of the step. A call
 * that becomes a new step must match its row in full, while one handed back untouched needs only
 * to contain the row's fields.
 */
import { expect, it } from "vitest"
import type { HarnessStep } from "../HarnessStep.ts"
import { specializeToolStep, type GenericToolStep } from "./toolSteps.ts"

/**
 * Arguments and result are left out when not given, so a row can tell a missing key from an
 * explicit null: the search for notices passes null as its arguments, the list of agents passes
 * nothing.
 */
const call = (toolName: string, args?: unknown, result?: unknown): GenericToolStep => ({
  id: "a",
  kind: "tool_call",
  state: "done",
  toolName,
  ...(args !== undefined && { arguments: args }),
  ...(result !== undefined && { result })
})
/**
 * An error told inside the result of a call whose state is "done"; the spawn row expects it to
 * turn the state into "failed".
 */
const error = { structured_content: { type: "error", error: "No such agent" } }

/**
 * A row names state only where it differs from "done", since the check puts id and state before
 * the row's own fields.
 */
const steps: readonly [when: string, call: GenericToolStep, step: Partial<HarnessStep>][] = [
  [
    "a connector's tool",
    call("connector.notes.create_page", { title: "Milk" }),
    {
      kind: "tool_call",
      toolName: "create_page",
      connector: { name: "notes" },
      arguments: { title: "Milk" }
    }
  ],
  [
    "a list of agents",
    call("agents.list"),
    { kind: "subagent_operation", operation: "list", arguments: null, result: null }
  ],
  [
    "an agent without a name, and an error in a call that succeeded",
    call("subagent.spawn", { task: "Count" }, error),
    {
      kind: "subagent_operation",
      state: "failed",
      operation: "spawn",
      agentName: null,
      launchDetails: { task: "Count", error: "No such agent" },
      arguments: { task: "Count" },
      result: error
    }
  ],
  [
    "a process",
    call("process.stop", '{"process_id":"7"}'),
    {
      kind: "process_operation",
      operation: "stop",
      processId: "7",
      arguments: '{"process_id":"7"}',
      result: null
    }
  ],
  [
    "a note that is written",
    call("oska.scratchpad", { action: "write", path: "a", content: "new" }, { content: "old" }),
    { kind: "scratchpad", action: "write", path: "a", content: "new" }
  ],
  [
    "a note that is read",
    call("oska.scratchpad", { action: "read", content: "new" }, { path: "a", content: "old" }),
    { kind: "scratchpad", action: "read", path: "a", content: "old" }
  ],
  ["a note without a place", call("oska.scratchpad", { action: "read" }), { kind: "tool_call" }],
  [
    "a search that found only notices",
    call("oska.search_tool_functions", null, { toolCount: 0, connectorNoticeCount: 3 }),
    { kind: "search_tool_functions", resultCount: 3 }
  ],
  [
    "what a search has found",
    call(
      "oska.search_tool_functions",
      { mode: "search" },
      "---\nrelevantFunctionCount: 2\n---\nTwo"
    ),
    { kind: "search_tool_functions", mode: "search", resultCount: 2, found: "Two" }
  ],
  [
    "a page that was read",
    call("web_fetch", { url: "https://a.test" }, "Milk"),
    { kind: "open_url", url: "https://a.test", result: "Milk" }
  ],
  [
    "a wait that ran out",
    call("oska.wait", {}, { structured_content: { reason: "timeout" } }),
    { kind: "wait", mode: "input", limitMs: null, timedOut: true }
  ],
  [
    "a search of cards",
    call(
      "oska.web_search",
      { query: "milk" },
      { b: { title: "B", url: "https://b.test", metadata: { favicon: "i" } } }
    ),
    {
      kind: "web_search",
      query: "milk",
      results: [{ title: "B", url: "https://b.test", favicon: "i" }]
    }
  ],
  [
    "a loop",
    call("cron.schedule", { prompt: "Look", interval_seconds: 60 }, "Every minute"),
    {
      kind: "cron",
      action: "schedule",
      prompt: "Look",
      schedule: { type: "interval", seconds: 60 },
      output: "Every minute"
    }
  ],
  ["a tool of nobody", call("constructor"), { kind: "tool_call", toolName: "constructor" }]
]

it.each(steps)("makes a step of %s", (_when, toolCall, step) => {
  const made = specializeToolStep(toolCall)
  // The same object back means that no converter took the call, and a partial match is enough.
  // Strict equality also fails on a key that holds undefined, so a new step has to leave absent
  // fields out.
  if (made === toolCall) expect(made).toMatchObject(step)
  else expect(made).toStrictEqual({ id: "a", state: "done", ...step })
})
