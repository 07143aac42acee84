import type { ReactNode } from "react"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { openDay, openDayAnswer } from "../asking/schema-form/examples/schemas.ts"
import { ChatInputProvider } from "../composer/index.ts"
import { ExamplePage } from "../message-parts/examples/ExamplePage.tsx"
import {
  ExecutionDoneHeader,
  ExecutionFailedHeader,
  ExecutionStartHeader,
  ExecutionStoppedHeader
} from "./headers/executionHeaders.tsx"
import { WorkflowInput } from "./input-actions/WorkflowInput.tsx"
import { WorkflowStatusItem } from "./items/WorkflowStatusItem.tsx"
import { WorkflowTodoList } from "./items/WorkflowTodoList.tsx"
import { WorkflowRunContext, type WorkflowRunActions } from "./run/WorkflowRunContext.ts"

/**
 * A function, so that the rejection arises only when an action is called. One promise rejected up
 * front would be reported as unhandled on loading.
 */
const refuse = () => Promise.reject(new Error("offline"))
const run: WorkflowRunActions = {
  name: "run",
  start: refuse,
  answer: refuse,
  cancel: refuse,
  isReadOnly: false
}

function Page({ children }: { readonly children: ReactNode }) {
  return (
    <ExamplePage>
      <ChatInputProvider>
        <WorkflowRunContext value={run}>
          <div className="mx-hang max-w-measure">{children}</div>
        </WorkflowRunContext>
      </ChatInputProvider>
    </ExamplePage>
  )
}

const header = { workflowLabel: "Plan the open day", detailsLink: "https://console.example/w/1" }
/**
 * A single word without spaces, doubled in places, to show what happens where a line has no
 * natural break.
 */
const longWord = "Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft"

/**
 * The stopped header goes without a link: `undefined` after the spread overrides the shared one.
 */
function Headers() {
  return (
    <Page>
      <ExecutionStartHeader {...header} />
      <ExecutionDoneHeader {...header} />
      <ExecutionStoppedHeader {...header} detailsLink={undefined} />
      <ExecutionFailedHeader {...header} workflowLabel={longWord + longWord} />
    </Page>
  )
}

/**
 * Covers four statuses. `as const` keeps them as literal types; they would widen to plain strings
 * otherwise.
 */
const todoList = {
  items: [
    { title: "Read last year's notes", status: "done" },
    { title: "Ask the dairy for a date", status: "failed" },
    { title: `Write the programme for ${longWord}`, status: "in_progress" },
    { title: "Invite the neighbours", status: "todo" },
    { title: "Order bread", status: "todo" }
  ]
} as const

function Todo() {
  return (
    <Page>
      <WorkflowTodoList state={{ todoList }} />
    </Page>
  )
}

/**
 * The last item has no title, which the component has to cope with.
 */
function Status() {
  return (
    <Page>
      <WorkflowStatusItem status="in_progress" title="Asks the dairy" />
      <WorkflowStatusItem status="done" title={longWord + longWord} />
      <WorkflowStatusItem status="failed" />
    </Page>
  )
}

const question = { type: "workflow-user-input", executionId: "run", taskId: "1" } as const
/**
 * Offers exactly allow and deny, plus a free reason that "It may not" fills in.
 */
const confirmation = {
  title: "ToolCallConfirmation",
  description: "Send the invitation to 42 neighbours? It can't be taken back.",
  properties: { confirmation: { enum: ["allow", "deny"] }, reason: { type: "string" } }
}

/**
 * The props' type is read off `WorkflowInput`, so it follows that component when its part changes.
 */
function Input(props: Partial<Parameters<typeof WorkflowInput>[0]["part"]>) {
  // By default an unanswered form that a running workflow asks for. Examples override single
  // fields: "What it starts with" swaps the target and fills in content that is not yet validated.
  const part = {
    type: "user_input",
    schema: openDay,
    inputValidated: false,
    target: question
  } as const
  return (
    <Page>
      <WorkflowInput part={{ ...part, ...props }} />
    </Page>
  )
}

/**
 * Pieces without props stand here as they are; the input needs a wrapper to receive its own.
 */
export default {
  title: "Pieces of a workflow",
  examples: {
    Headers,
    "What it has set out to do": Todo,
    "How it stands": Status,
    "May it?": () => <Input schema={confirmation} />,
    "It may not": () => (
      <Input
        schema={confirmation}
        inputValidated
        content={{ confirmation: "deny", reason: "Not before the date is fixed" }}
      />
    ),
    "What it starts with": () => (
      <Input target={{ type: "workflow-start", workflowVersionId: "1" }} content={openDayAnswer} />
    ),
    "What it has started with": () => <Input inputValidated content={openDayAnswer} />
  }
} satisfies GallerySection
