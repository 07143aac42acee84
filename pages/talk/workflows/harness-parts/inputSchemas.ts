import { isRecord, type JsonSchema } from "#shared/helpers/json-schema/index.ts"
import { parseWorkflowChatInputSchema } from "../run/chatBoxInput.ts"
import { isWorkflowConfirmationSchema } from "./toolConfirmations.ts"
import type { WorkflowUserInputPart } from "./WorkflowHarnessPart.ts"

/** The address of the document that an input is about. Null when it is about none. */
export function getCanvasUri({ $metadata }: JsonSchema): string | null {
  const uri = isRecord($metadata) ? $metadata["canvasUri"] : undefined
  return typeof uri === "string" ? uri : null
}

const isWorkflowCanvaInputSchema = (schema: JsonSchema): boolean => getCanvasUri(schema) !== null

/** Whether a form stands among what the run shows. The others are filled in elsewhere, or are empty. */
export function isUserInputPartDisplayedInline(part: WorkflowUserInputPart): boolean {
  const { schema, content, inputValidated, target } = part
  if (isPendingPartInChatInput(part)) return false
  const isForChatInput = parseWorkflowChatInputSchema(schema) !== null
  const isForCanvas = isWorkflowCanvaInputSchema(schema)
  const isEmpty = content === undefined || content === null
  if (inputValidated && (isForChatInput || isForCanvas) && isEmpty) return false
  if (isForChatInput && validatePartFromChatInput(part)) return true
  const isAnswer = target.type === "workflow-user-input"
  if (isForCanvas) return !inputValidated && isAnswer
  return !isWorkflowConfirmationSchema(schema) || isAnswer
}

/** The composer takes the answer. */
export const isPendingPartInChatInput = ({
  schema,
  inputValidated
}: Pick<WorkflowUserInputPart, "schema" | "inputValidated">): boolean =>
  !inputValidated && parseWorkflowChatInputSchema(schema) !== null

/** Something was typed in the composer, and the run has taken it. */
const validatePartFromChatInput = ({ content, inputValidated }: WorkflowUserInputPart): boolean =>
  inputValidated && isRecord(content) && typeof content["message"] === "string"
