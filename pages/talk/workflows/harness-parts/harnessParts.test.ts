/*
 * Checks how the steps of a run become parts, from the single step to the joined list. Small
 * builders make steps, partsOf runs them through getWorkflowHarnessParts, and sketch shortens each
 * part to a text, so that a whole run can be compared at a glance. Further tests cover what a
 * sketch cannot show: that objects are kept or left alone, the start form, search results and the
 * fields of an app.
 */
import { expect, it } from "vitest"
import type { WorkflowStep } from "#shared/records/workflows/index.ts"
import { aRun, aStep } from "../examples/aRun.ts"
import { getWorkflowHarnessPartKey } from "./getWorkflowHarnessPartKey.ts"
import { getWorkflowHarnessParts } from "./getWorkflowHarnessParts.ts"
import { getWorkflowInputPart } from "./getWorkflowInputPart.ts"
import { appendWorkflowHarnessPart } from "./PartList.ts"
import type { StepTitles } from "./stepProgress.ts"
import { getWebSearchResults } from "./toolResults.ts"
import type { WorkflowHarnessPart } from "./WorkflowHarnessPart.ts"

type Status = WorkflowStep["status"]

/**
 * The status is passed on only when given. aStep spreads its fields last, so an undefined status
 * would cover its default of "success".
 */
const command = (id: string, status?: Status) =>
  aStep("working", {
    id,
    ...(status && { status }),
    result: {
      type: "tool",
      toolUIState: {
        type: "command",
        toolCallId: id,
        command: "ls",
        result: { status: "success", output: "a" }
      }
    }
  })

/**
 * The file is named after the id, so reads with different ids share a part but are not joined into
 * one operation.
 */
const read = (id: string, status: Status = "success") =>
  aStep("working", {
    id,
    status,
    result: {
      type: "tool",
      toolUIState: {
        type: "file",
        toolCallId: id,
        operations: [{ type: "read", uri: `${id}.txt`, offset: 0, linesRead: 2 }]
      }
    }
  })

/**
 * The toolCallId in the metadata ties the question to a step, which works here because command and
 * read use their own id as the tool call's id. The input holds the answer, if there is one.
 */
const asks = (toolCallId: string, status: Status = "running", input?: unknown) =>
  aStep("wait_for_input", {
    id: `ask-${toolCallId}`,
    status,
    result: { input_schema: { title: "ToolCallConfirmation", $metadata: { toolCallId } }, input }
  })

/** Typed in the composer, so no form of it stands among the parts. */
const typed = aStep("wait_for_input", {
  id: "typed",
  status: "running",
  result: { input_schema: { type: "object", properties: { message: { type: "string" } } } }
})
/**
 * An empty schema is displayed inline, so unlike the typed question this form splits the work
 * around it.
 */
const form = aStep("wait_for_input", { id: "form", result: { input_schema: {}, input: 1 } })

/**
 * One object for all tests, since parts are remembered only while the titles are the same object.
 */
const titles: StepTitles = {
  assistant_message: "Writing",
  sub_agent: "Another",
  wait_for_input: "Waiting",
  working: "Working",
  connector_auth: "Signing in",
  mcp_app: "Showing app"
}

const partsOf = (steps: readonly WorkflowStep[]) =>
  getWorkflowHarnessParts({ workflowState: aRun(steps), titles })

/** "a=done b=pending" for steps, "[a b? failed]" for files, "(form)" for a question. */
const sketch = (part: WorkflowHarnessPart): string => {
  switch (part.type) {
    case "workflow_harness_working_step":
      return part.steps.map(({ id, state }) => `${id}=${state}`).join(" ")
    case "file_tool_call": {
      // The file "a.txt" is written as "a", which lets the expected texts use the ids of the
      // steps.
      const files = part.operations.map(({ fileName }) => fileName.replace(".txt", ""))
      return `[${files.join(" ")}${part.pendingConfirmation ? "?" : ""} ${part.status}]`
    }
    case "user_input":
      // The question mark means that the run has not taken the input. On files it means that they
      // wait for leave.
      return `(${part.target.type === "workflow-start" ? "start" : part.target.taskId}${
        part.inputValidated ? "" : "?"
      })`
    default:
      return part.type
  }
}

/**
 * The inner steps need different ids, as stepsById is keyed by them. aStep falls back on the type,
 * so they are "working" and "mcp_app".
 */
const nested = aStep("sub_agent", {
  id: "sub",
  result: { name: "Check", ...aRun([aStep("working"), aStep("mcp_app", { status: "error" })]) }
})

// Some rows rest on rules of PartList. With the typed question last in the list, "b" looks one
// place further back and joins "a", and so does "c", which leaves the question at the end. The
// failure of the second file stays on the joined part, because a later success does not replace
// it. A file that waits for leave joins neither side, so "c" and "d" start a new part. In the row
// that asks again, the canceled question does not undo the leave given before it.
it.each([
  {
    when: "work follows work",
    steps: [command("a"), command("b"), nested, aStep("working", { id: "c", status: "retrying" })],
    shown: ["a=done b=done sub=done c=running"]
  },
  {
    when: "a form stands between",
    steps: [command("a"), form, command("b", "canceled")],
    shown: ["a=done", "(form)", "b=interrupted"]
  },
  {
    when: "the composer takes the answer",
    steps: [command("a"), typed, command("b"), command("c")],
    shown: ["a=done b=done c=done", "(typed?)"]
  },
  {
    when: "files are read",
    steps: [read("a"), read("b", "error"), read("c")],
    shown: ["[a b c failed]"]
  },
  {
    when: "one of the files needs leave",
    steps: [read("a"), read("b", "running"), asks("b"), read("c"), read("d")],
    shown: ["[a success]", "[b? running]", "[c d success]"]
  },
  {
    when: "a command needs leave",
    steps: [command("a", "running"), asks("a")],
    shown: ["a=pending", "(ask-a?)"]
  },
  {
    when: "a command went without leave",
    steps: [asks("a", "success", { confirmation: "deny" }), command("a")],
    shown: ["(ask-a)", "a=failed"]
  },
  {
    when: "it was asked again",
    steps: [
      asks("a", "success", { confirmation: "deny" }),
      { ...asks("a", "success", { confirmation: "allow" }), id: "again" },
      { ...asks("a", "canceled"), id: "given up" },
      command("a")
    ],
    shown: ["(ask-a)", "(again)", "(given up?)", "a=done"]
  },
  { when: "a question has nothing to ask", steps: [aStep("wait_for_input")], shown: [] }
])("shows $shown when $when", ({ steps, shown }) => {
  // The order counts as well as the content, so a part that is joined wrongly or misplaced fails
  // here.
  expect(partsOf(steps).map(sketch)).toEqual(shown)
})

it("lists what another run does, by the titles of its steps", () => {
  // Only the named fields are compared. The inner step with the status "error" has to come out as
  // "failed".
  expect(partsOf([nested])).toMatchObject([
    {
      steps: [
        {
          kind: "sub_workflow",
          name: "Check",
          subSteps: [
            { title: "Working", state: "done" },
            { title: "Showing app", state: "failed" }
          ]
        }
      ]
    }
  ])
})

/**
 * A call that is not done is drawn as running unless a question holds it back.
 */
const call = (id: string) => ({ type: "tool_call" as const, id, name: "note", isDone: false })

it("attaches the run's questions to the calls of an answer", () => {
  const message = aStep("assistant_message", {
    result: {
      contentChunks: [{ type: "text", text: "Now" }, call("a"), call("b"), call("c")]
    }
  })
  // The question comes after the message and still reaches call "b", which turns pending while "a"
  // and "c" keep running. The three stay in one row, and the form follows because "b" is no file
  // tool.
  const shown = partsOf([message, asks("b")]).map(sketch)
  expect(shown).toEqual(["text", "a=running b=pending c=running", "(ask-b?)"])
})

it("leaves the parts alone to which it adds", () => {
  const parts = partsOf([command("a"), read("b")])
  // A deep copy, because a shallow one would share the inner lists and change along with them.
  const before = structuredClone(parts)
  // Here reduce also hands over an index and the array, which appendWorkflowHarnessPart ignores.
  // "c" joins the file part of "b", while "d" opens a row since the last part is a file part.
  const shown = partsOf([read("c"), command("d")]).reduce(appendWorkflowHarnessPart, parts)
  expect(shown.map(sketch)).toEqual(["a=done", "[b c success]", "d=done"])
  // Would fail if "c" were pushed into the operations of "b" itself and not into a copy.
  expect(parts).toEqual(before)
})

it("keeps the objects of what an event did not change", () => {
  // Both calls get the same step objects, without which nothing could be recognized.
  const steps = [command("a"), command("b"), form, read("c")]
  const before = partsOf(steps)
  const after = partsOf([...steps, command("d")])
  // Compares identity, not equality. The first part is the hard one: "a" and "b" are joined anew
  // on each call, so only keepSame can return the earlier row. The new command follows a file part
  // and therefore leaves the first three alone.
  expect(after.slice(0, 3).map((part, index) => part === before[index])).toEqual([true, true, true])
  // The row of "a" and "b" is keyed by "a" alone, so its key would hold if more work joined it.
  expect(after.map(getWorkflowHarnessPartKey)).toEqual([
    "workflow-harness-a",
    "workflow-user-input-form",
    "file-tool-c",
    "workflow-harness-d"
  ])
})

/**
 * Its presence is what tells getWorkflowInputPart that the run has started.
 */
const record = { executionId: "run", workflowVersionId: "w" }

// The default "usual" is there in each row, so the one that has just started also proves that the
// default is not shown as the run's input.
it.each([
  { when: "nothing has to be filled in", inputSchema: null, part: undefined },
  { when: "it has not started", part: { content: "usual", inputValidated: false } },
  { when: "it has just started", execution: record, part: undefined },
  {
    when: "it has started",
    execution: record,
    input: 3,
    part: { content: 3, inputValidated: true }
  }
])("begins with $part when $when", ({ part, ...example }) => {
  // The row is spread last, so a null schema replaces the empty one, and rows name only what
  // differs.
  const { inputSchema, execution, input } = {
    inputSchema: {},
    execution: null,
    input: null,
    ...example
  }
  const shown = getWorkflowInputPart({
    workflowDefinition: { workflowVersionId: "w", inputSchema },
    workflowDefaultInput: "usual",
    workflowStreamedExecutionState: aRun([], { input }),
    workflowExecution: execution
  })
  // The first and third rows expect no part at all, which toMatchObject could not express.
  if (part) expect(shown).toMatchObject(part)
  else expect(shown).toBeUndefined()
})

it("reads the pages that a search has found, and nothing else", () => {
  const page = { title: "A", url: "https://a.example" }
  // Four entries, of which two are pages. The one without a url and the bare number are dropped,
  // the rank is left out, and a favicon may be null but not a number.
  const results = [{ ...page, favicon: null, rank: 1 }, { ...page, favicon: 3 }, { title: "B" }, 7]
  expect(getWebSearchResults({ status: "success", value: { results } })).toEqual([
    { ...page, favicon: null },
    page
  ])
  // The same value under a failed status gives undefined, not an empty list.
  expect(getWebSearchResults({ status: "failed", value: { results } })).toBeUndefined()
})

it("shows an app as if an answer had called its tool", () => {
  const result = {
    uri: "ui://plan",
    tool_name: "show-plan",
    tool_arguments: { day: "Saturday" },
    tool_result: { content: "Free", metadata: { mcp_meta: {} } },
    connector_id: "market"
  }
  const steps = [
    aStep("mcp_app", { id: "a", result }),
    aStep("mcp_app", { id: "b", result: { ...result, uri: "https://a.test" } })
  ]
  const parts = partsOf(steps)
  expect(parts.map(sketch)).toEqual(["mcp_app_resource", "b=done"])
  // The tool result is split: its content becomes publicResult and its metadata publicMetadata.
  // The step has the default status "success", hence both done and successful.
  expect(parts[0]).toMatchObject({
    uri: "ui://plan",
    integrationId: "market",
    toolCall: {
      name: "show-plan",
      isDone: true,
      success: true,
      publicArguments: { day: "Saturday" },
      publicResult: "Free",
      publicMetadata: { mcp_meta: {} }
    }
  })
})
