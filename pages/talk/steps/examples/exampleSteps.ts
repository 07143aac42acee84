/*
 * Holds fixed steps of many kinds as plain data, from reasoning and commands to workflows and
 * image edits. Each starts from `base` and adds an `id`, which must stay unique, because `Steps`
 * uses it as the key. Details differ so that several branches of the views are reached: "task" has
 * a question and an answer, "spawn" only a task, and "process" a command with a null result, which
 * leaves just the line "$ npm run dev". The result of "connector" was cut, and its note gets the
 * sizes 84.2 and 8.
 */
import type { FileOperationDisplay, HarnessStep } from "../HarnessStep.ts"

/**
 * Spread first in each step, so a field that the step names itself would win over these. `as
 * const` keeps `state` as the literal "done"; as a mere string it would not fit a union of states.
 * The times are constants, so the examples don't depend on the clock. An outcome such as
 * `workOutcome: "running"` stands beside this state and doesn't replace it.
 */
const base = { state: "done", startTime: 0, endTime: 4200 } as const
const unchanged = { diffBlocks: [], linesAdded: 0, linesRemoved: 0 }
/**
 * The only entry in the `sources` of the "output" step.
 */
const source = { connectorDisplayName: "Notes", toolDisplayName: "Search pages" }

/**
 * The counts must agree with the block, as they are written by hand. `getDiffRuns` finds the first
 * line and the closing brace on both sides, which leaves one line removed and two added. No start
 * lines are given, so `toHunk` begins at 1 and heads the hunk with "-1,3 +1,4": three old lines,
 * four new ones. For the same reason `toFileDiff` reports that line numbers are unknown. Whole
 * texts are missing too, so it works from this block alone.
 */
const edit: FileOperationDisplay = {
  operationType: "replace",
  uri: "file:///farm/shipping.ts",
  fileName: "shipping.ts",
  linesAdded: 2,
  linesRemoved: 1,
  diffBlocks: [
    {
      removed: "function shipsOn(placed: Date) {\n  return nextWorkday(placed)\n}",
      added:
        "function shipsOn(placed: Date) {\n  const isLate = placed.getHours() >= cutoffHour(placed)\n  return isLate ? nextWorkday(placed) : placed\n}"
    }
  ]
}

/** One step of every kind, with all that it can show. */
export const exampleSteps: readonly HarnessStep[] = [
  {
    ...base,
    id: "reasoning",
    kind: "reasoning",
    content:
      "The cut-off lives in **two places**, and they disagree. See [the page](https://farm.test/)."
  },
  {
    ...base,
    id: "commentary",
    kind: "commentary",
    content: "I’ll move it into one function and use that on both pages."
  },
  {
    ...base,
    id: "command",
    kind: "command_tool",
    command: "cd /farm && npm test shipping",
    displayCommand: "npm test shipping",
    output: "\u001B[32m✓\u001B[0m 12 passed\n  in 3.1 s",
    warnings: ["The command ran without a sandbox."],
    approvalNote: "Allowed for this session."
  },
  {
    ...base,
    id: "read",
    kind: "read_file",
    operations: [
      {
        ...unchanged,
        operationType: "read",
        uri: "file:///farm/shipping.ts",
        fileName: "shipping.ts",
        lineStart: 10,
        linesRead: 10
      },
      {
        ...unchanged,
        operationType: "read",
        uri: "file:///farm/calendar.ts",
        fileName: "calendar.ts",
        lineStart: 1,
        linesRead: 0
      }
    ]
  },
  { ...base, id: "write", kind: "write_file", operations: [edit] },
  {
    ...base,
    id: "knowledge",
    kind: "knowledge_file_change",
    operations: [
      {
        operationType: "create",
        uri: "knowledge://milk.md",
        fileName: "milk.md",
        linesAdded: 1,
        linesRemoved: 0,
        diffBlocks: [{ removed: "", added: "Milk costs 52 cents since April." }]
      },
      { ...unchanged, operationType: "delete", uri: "knowledge://old.md", fileName: "old.md" }
    ]
  },
  { ...base, id: "compact", kind: "compact_context" },
  {
    ...base,
    id: "task",
    kind: "subagent_task",
    agent: "Calendar checker",
    task: "Which days of 2027 are holidays?",
    outputText: "There are **eleven**."
  },
  {
    ...base,
    id: "spawn",
    kind: "subagent_operation",
    operation: "spawn",
    agentName: "Vera",
    subagentId: "vera",
    launchDetails: { task: "Check the German postcodes" },
    arguments: null,
    result: null,
    workOutcome: "running"
  },
  {
    ...base,
    id: "process",
    kind: "process_operation",
    operation: "start",
    processId: "1",
    command: "npm run dev",
    arguments: null,
    result: null,
    workOutcome: "stopped"
  },
  {
    ...base,
    id: "connector",
    kind: "tool_call",
    toolName: "notes_search_pages",
    connector: { name: "notes" },
    arguments: { query: "order cut-off", limit: 5 },
    result: '{"pages":[{"title":"Shipping","changed":"2026-04-02"}]}',
    resultCut: { originalBytes: 84_200, keptBytes: 8000 }
  },
  {
    ...base,
    id: "plugin",
    kind: "tool_call",
    toolName: "record_tasting",
    plugin: { name: "cheese-log", displayName: "Cheese log" },
    result: "Recorded."
  },
  {
    ...base,
    id: "unified",
    kind: "tool_call",
    toolName: "oska.unified_search",
    arguments: { query: "cold room" },
    result: {
      results: [
        { corpus: "web", title: "How long a cold room stays cold", url: "https://cold.test/hours" },
        { corpus: "news", title: "Power cuts in March", url: "https://news.test/a" },
        { corpus: "user_library", title: "Door log", uri: "doclib://door-log" }
      ]
    }
  },
  {
    ...base,
    id: "worktree",
    kind: "tool_call",
    toolName: "worktree_add",
    worktreeProgress: { phase: "checking_out", completedFiles: 30, totalFiles: 120 }
  },
  {
    ...base,
    id: "scratchpad",
    kind: "scratchpad",
    action: "write",
    path: "plan.md",
    content: "1. One function\n2. Both pages"
  },
  {
    ...base,
    id: "tools",
    kind: "search_tool_functions",
    mode: "details",
    detailsFunctions: [{ name: "notes_search_pages" }, { name: "notes_create_page" }]
  },
  {
    ...base,
    id: "wait",
    kind: "wait",
    mode: "input",
    limitMs: 60_000,
    targets: [
      { kind: "background_process", processId: "1", label: "npm run dev" },
      ...["Vera", "Ida", "Max"].map((label, iconIndex) => ({
        kind: "subagent" as const,
        subagentId: label,
        label,
        iconIndex
      }))
    ]
  },
  {
    ...base,
    id: "search",
    kind: "web_search",
    query: "order cut-off dairy",
    results: [
      { title: "When do dairies ship?", url: "https://www.dairy.test/shipping" },
      { title: "Cut-off times, explained", url: "https://shops.test/cut-off" }
    ]
  },
  { ...base, id: "news", kind: "news_search", query: "milk price" },
  { ...base, id: "library", kind: "search_library", query: "milk price" },
  { ...base, id: "open", kind: "open_url", url: "https://www.dairy.test/shipping" },
  { ...base, id: "result", kind: "open_library_result" },
  { ...base, id: "image", kind: "generate_image", prompt: "A cheese label with a low tide" },
  { ...base, id: "edited", kind: "edit_image", prompt: "More sand" },
  { ...base, id: "hook", kind: "hook", name: "Format on save", status: "warning", content: "Slow" },
  {
    ...base,
    id: "cron",
    kind: "cron",
    action: "schedule",
    prompt: "Look whether new orders have come in",
    schedule: { type: "interval", seconds: 7200 },
    output: "Loop 4 runs every 2 hours.\nNext run: 14:00"
  },
  {
    ...base,
    id: "skill",
    kind: "inspect_skill",
    skillDisplayName: "cheese-log:tasting",
    skillSupportFileDisplayName: "words.md",
    plugin: { name: "cheese-log", displayName: "Cheese log" }
  },
  { ...base, id: "output", kind: "inspect_tool_output", sources: [source] },
  {
    ...base,
    id: "workflow",
    kind: "sub_workflow",
    name: "Monthly report",
    subSteps: [
      { title: "Collect the orders", state: "done" },
      { title: "Compare with last month", state: "running" },
      { title: "Write the summary", state: "pending" }
    ]
  },
  { ...base, id: "sandbox", kind: "upgrade_sandbox" },
  { ...base, id: "component", kind: "render_component" },
  { ...base, id: "scheduled", kind: "scheduled_task_action" },
  { ...base, id: "generic", kind: "generic_action" }
]
