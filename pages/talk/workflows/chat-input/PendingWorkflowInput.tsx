/*
 * Finds out whether the workflow of an answer has a question for the composer, and shows its card
 * if so. The outer component checks the setting and looks for the workflow's part in the message.
 * The inner one loads the definition and the state of the run, lets `getAskedChatInput` choose
 * from them, and renders nothing when that finds no question.
 */
import type { RefObject } from "react"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { useAppSetting } from "../../../service/account/index.ts"
import type { AnswerTaker } from "../../asking/index.ts"
import { type WorkflowRunPart, getWorkflowRunPart } from "../../message-model/index.ts"
import { ActiveWorkflowProvider } from "../run/ActiveWorkflowProvider.tsx"
import { useWorkflowDefinition } from "../run/useWorkflowDefinition.ts"
import { useWorkflowExecutionState } from "../run/useWorkflowExecutionState.ts"
import { getAskedChatInput } from "./getAskedChatInput.ts"
import { WorkflowQuestionCard } from "./WorkflowQuestionCard.tsx"

export interface PendingWorkflowInputProps {
  /** The chat's newest answer. */
  readonly message: ChatMessage
  /** For the composer's own way to send. */
  readonly taker: RefObject<AnswerTaker | null>
}

/** What the workflow of the newest answer wants to be told in the composer. */
export function PendingWorkflowInput({ message, taker }: PendingWorkflowInputProps) {
  const { value: areWorkflowsEnabled } = useAppSetting("workflowsEnabled")
  const part = areWorkflowsEnabled ? getWorkflowRunPart(message) : null
  return part && <WorkflowInput part={part} message={message} taker={taker} />
}

interface WorkflowInputProps extends PendingWorkflowInputProps {
  readonly part: WorkflowRunPart
}

/**
 * Separate from the component above because its hooks need a part, and hooks can't be called
 * conditionally.
 */
function WorkflowInput({ part, message, taker }: WorkflowInputProps) {
  const { workflowVersionId, workflowToolCall } = part
  const { data: definition } = useWorkflowDefinition(workflowVersionId)
  const executionId = message.workflowExecution?.executionId ?? null
  const { state } = useWorkflowExecutionState(executionId)
  // Stays empty while the definition is loading, too.
  const asked = definition && getAskedChatInput(definition, executionId, state)
  if (!asked) return null
  // The card's key joins the message and the question, so a new question starts afresh, neither
  // put off nor sending.
  return (
    <ActiveWorkflowProvider
      chatId={message.chatId}
      workflowVersionId={workflowVersionId}
      lastAssistantMessage={message}
      workflowToolCall={workflowToolCall}
      executionId={executionId}
      isReadOnly={false}
    >
      <WorkflowQuestionCard
        key={`${message.id} ${asked.key}`}
        name={definition.name}
        asked={asked}
        taker={taker}
      />
    </ActiveWorkflowProvider>
  )
}
