import type { JsonSchema } from "#shared/helpers/json-schema/index.ts"
import { isObject } from "#shared/records/tool-calls/index.ts"
import type {
  WorkflowDefinition,
  WorkflowExecutionState,
  WorkflowStepOf
} from "#shared/records/workflows/index.ts"
import { getMostRecentRunningWaitForInputStep } from "./waitingStep.ts"

/** What is asked for, where the answer is one text that is typed in the composer. */
export interface WorkflowChatInput {
  readonly queryDescription: string | undefined
  readonly suggestions: readonly string[]
}

/** How a run takes what it starts with. */
type PendingChatInputWorkflowStart =
  | (WorkflowChatInput & {
      readonly type: "chat-box"
      readonly workflowVersionId: string
      readonly defaultValue: unknown
    })
  | { readonly type: "in-chat" }

export function getPendingChatInputWorkflowStart(
  { workflowVersionId, inputSchema }: Pick<WorkflowDefinition, "workflowVersionId" | "inputSchema">,
  defaultValue?: unknown
): PendingChatInputWorkflowStart | null {
  if (!inputSchema) return null
  const chatInput = parseWorkflowChatInputSchema(inputSchema)
  if (!chatInput) return { type: "in-chat" }
  return { type: "chat-box", workflowVersionId, ...chatInput, defaultValue }
}

/** Null for everything but an object with one text, its `message`: all else needs a form. */
export function parseWorkflowChatInputSchema({
  type,
  properties
}: JsonSchema): WorkflowChatInput | null {
  if (type !== "object" || !isObject(properties)) return null
  const { message, ...others } = properties
  if (!isObject(message) || message["type"] !== "string" || Object.keys(others).length > 0) {
    return null
  }
  // What has to be checked needs a form, too.
  if (Object.keys(message).some((key) => !describingKeys.has(key))) return null
  const { description, examples } = message
  return {
    queryDescription: typeof description === "string" ? description : undefined,
    suggestions: Array.isArray(examples)
      ? examples.filter((example) => typeof example === "string")
      : []
  }
}

const describingKeys: ReadonlySet<string> = new Set([
  "type",
  "title",
  "description",
  "examples",
  "default"
])

/** The step that waits for something that is typed in the composer. */
export function getChatBoxInputStep(
  state: WorkflowExecutionState
): WorkflowStepOf<"wait_for_input"> | null {
  const step = getMostRecentRunningWaitForInputStep(state)
  const schema = step?.result?.input_schema
  return schema && parseWorkflowChatInputSchema(schema) ? step : null
}
