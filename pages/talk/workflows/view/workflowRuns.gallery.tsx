import { useState } from "react"
import type {
  WorkflowExecutionState,
  WorkflowStep,
  WorkflowTodo
} from "#shared/records/workflows/index.ts"
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { ChatInputProvider } from "../../composer/index.ts"
import { ExamplePage } from "../../message-parts/examples/ExamplePage.tsx"
import { aRun, aStep } from "../examples/aRun.ts"
import { WorkflowRunContext, type WorkflowRunActions } from "../run/WorkflowRunContext.ts"
import { WorkflowRunView, type WorkflowRunViewProps } from "./WorkflowRunView.tsx"

/**
 * The one required field gives the start form something to ask; "Needs to know nothing" sets
 * `inputSchema` to null instead.
 */
const definition = {
  workflowVersionId: "1",
  name: "Weekly numbers",
  inputSchema: {
    type: "object",
    required: ["week"],
    properties: { week: { type: "string", format: "date", title: "First day of the week" } }
  },
  detailsUrl: "https://console.example/workflows/1"
}

function Run(props: Partial<WorkflowRunViewProps>) {
  const [isOver, setOver] = useState(false)
  const actions: WorkflowRunActions = {
    name: "run",
    // Starting always fails here, so an example without an execution stays unstarted.
    start: () => Promise.reject(new Error("offline")),
    // An answer ends the run just as cancelling does: both lead to the same canceled run without
    // steps.
    answer: async () => setOver(true),
    cancel: async () => setOver(true),
    isReadOnly: false
  }
  // Worked out here and passed after the spread props, since `props.state` would otherwise win and
  // the run could never end.
  const state = isOver ? aRun([], { status: "canceled" }) : (props.state ?? null)
  return (
    <ExamplePage>
      <ChatInputProvider>
        <WorkflowRunContext value={actions}>
          <div className="mx-hang max-w-measure">
            <WorkflowRunView
              definition={definition}
              workflowToolCall={null}
              workflowExecution={{ executionId: "run", workflowVersionId: "1" }}
              isMissing={false}
              hasComposer
              {...props}
              state={state}
            />
          </div>
        </WorkflowRunContext>
      </ChatInputProvider>
    </ExamplePage>
  )
}

/**
 * The step and its tool call share one id, which lets a question name the call it is about.
 */
const tool = (id: string, toolUIState: object, status: WorkflowStep["status"] = "success") =>
  aStep("working", {
    id,
    status,
    result: { type: "tool", toolUIState: { toolCallId: id, ...toolUIState } }
  })

const longName = "Rechtsschutzversicherungsgesellschaftsnummern".repeat(3)
const opens = aStep("working", { id: "open", result: { title: "Open the till" } })
const reads = tool("read", {
  type: "file",
  operations: [{ type: "read", uri: "tills/sales.csv", offset: 0, linesRead: 412 }]
})
/**
 * Still running, as the call waits for the answer to `asks`.
 */
const writes = tool(
  "write",
  {
    type: "file",
    operations: [{ type: "create", uri: `${longName}.md`, content: "# Week\n\nGood." }]
  },
  "running"
)
const sums = tool("sum", {
  type: "command",
  command: "python3 sum.py --by day",
  result: { status: "success", output: "Friday  1,284.90" }
})
const fails = tool(
  "fail",
  { type: "command", command: "mail books", result: { status: "failed", error: "no route" } },
  "error"
)
const says = aStep("assistant_message", {
  result: { contentChunks: [{ type: "text", text: "The week brought **€4,812.40**." }] }
})
/**
 * Its `toolCallId` repeats the id of `writes`: change one and the question loses its file.
 */
const asks = aStep("wait_for_input", {
  id: "ask",
  status: "running",
  result: {
    input_schema: {
      title: "ToolCallConfirmation",
      description: "The accountant reads the books tonight.",
      $metadata: { toolCallId: "write" },
      properties: { confirmation: { enum: ["allow", "deny"] } }
    }
  }
})
const signsIn = aStep("connector_auth", {
  status: "running",
  result: { connector_id: "books", name: "Bookkeeping" }
})

/**
 * One item for each of three statuses, the last with the long name.
 */
const items: readonly WorkflowTodo[] = [
  { title: "Read the till", status: "done" },
  { title: "Settle the returns", status: "in_progress" },
  { title: `Write to ${longName}`, status: "todo" }
]
/**
 * Without a status the key is left out altogether, rather than passed to `aRun` as undefined.
 */
const state = (steps: readonly WorkflowStep[], status?: WorkflowExecutionState["data"]["status"]) =>
  aRun(steps, { input: { week: "2026-04-27" }, todoList: { items }, ...(status && { status }) })

export default {
  title: "Runs of workflows",
  examples: {
    "Not started": () => <Run workflowExecution={null} />,
    "Needs to know nothing": () => (
      <Run workflowExecution={null} definition={{ ...definition, inputSchema: null }} />
    ),
    "At work": () => (
      <Run state={state([opens, reads, { ...sums, status: "running" } as WorkflowStep])} />
    ),
    "Asks about a file": () => <Run state={state([opens, reads, writes, asks])} />,
    "Waits for a connector": () => <Run state={state([opens, signsIn])} />,
    Done: () => <Run state={state([opens, reads, sums, says], "completed")} />,
    // Same steps as a run under way, all successful: only the run's status tells that it was
    // stopped.
    Stopped: () => <Run state={state([opens, reads], "canceled")} />,
    // Here the step has failed as well as the run.
    Failed: () => <Run state={state([opens, fails], "failed")} />,
    "No longer kept": () => <Run isMissing />
  }
} satisfies GallerySection
