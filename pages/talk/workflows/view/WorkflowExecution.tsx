/*
 * Loads the definition of a workflow, then follows its run and hands both to the view. The outer
 * component deals with loading and failure and sets up the provider that the parts below take
 * their actions from. The inner one subscribes to the run, so that begins only once the definition
 * is there. When a run ends that an answer has waited for, the chat's messages are read again.
 */
import { use, useEffect, useState } from "react"
import { getErrorHttpStatus } from "#shared/helpers/retry/index.ts"
import type { WorkflowExecutionRecord } from "#shared/records/workflows/index.ts"
import { LoadFailure, SivoSkeleton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { TalkHostContext } from "../../host/index.ts"
import type { MessagePlace, WorkflowRunPart } from "../../message-model/index.ts"
import { ActiveWorkflowProvider } from "../run/ActiveWorkflowProvider.tsx"
import { isWorkflowExecutionFinished } from "../run/runStatus.ts"
import { useWorkflowDefinition } from "../run/useWorkflowDefinition.ts"
import { useWorkflowExecutionState, type FollowedRun } from "../run/useWorkflowExecutionState.ts"
import { WorkflowRunView, type WorkflowRunViewProps } from "./WorkflowRunView.tsx"

export interface WorkflowExecutionProps extends Omit<WorkflowRunPart, "type"> {
  /** The answer that hosts the run. */
  readonly message: MessagePlace
  /** Null until the run has started. */
  readonly workflowExecution: WorkflowExecutionRecord | null
}

/** The run of a workflow: what it starts with, what it does, and how it ends. */
export function WorkflowExecution(props: WorkflowExecutionProps) {
  const { message, workflowVersionId, workflowToolCall, workflowExecution } = props
  const t = useTranslations("Chat.workflow.run")
  const definition = useWorkflowDefinition(workflowVersionId)
  const chat = use(TalkHostContext)
  // Without a chat around it there is no last message, so the run gets no composer and is
  // read-only.
  const last = chat?.messages.at(-1)
  if (definition.isPending) return <SivoSkeleton className="h-2.5 w-2/3" />
  if (definition.isError) {
    const status = getErrorHttpStatus(definition.error)
    // With 403 or 404 another try would not help, so no retry is offered; other errors offer one.
    const isGone = status === 403 || status === 404
    return (
      <LoadFailure
        text={t(isGone ? "unavailable" : "not_loaded")}
        onRetry={isGone ? undefined : () => void definition.refetch()}
      />
    )
  }
  return (
    <ActiveWorkflowProvider
      chatId={message.chatId}
      workflowVersionId={workflowVersionId}
      lastAssistantMessage={message}
      workflowToolCall={workflowToolCall}
      executionId={workflowExecution?.executionId ?? null}
      isReadOnly={chat?.isReadOnly ?? true}
    >
      <Run
        {...props}
        definition={definition.data}
        hasComposer={last?.id === message.id && last.version === message.version}
      />
    </ActiveWorkflowProvider>
  )
}

/**
 * The state and isMissing are left out because the inner component adds them itself.
 */
type RunProps = Omit<WorkflowRunViewProps, keyof FollowedRun> &
  Pick<WorkflowRunPart, "delegateExecution">

function Run(props: RunProps) {
  const run = useWorkflowExecutionState(props.workflowExecution?.executionId ?? null)
  const isOver = run.state !== null && isWorkflowExecutionFinished(run.state)
  // Only a run with a delegateExecution has an answer waiting for it; for others this stays false.
  useAnswerAfter(props.delegateExecution !== undefined && isOver)
  return <WorkflowRunView {...props} {...run} />
}

/** An answer that has waited for the run goes on, and the chat has to hear of it. */
function useAnswerAfter(isOver: boolean): void {
  const conversation = use(TalkHostContext)?.conversation
  // Keeps the value of the first render. A run that was already over when it was mounted causes no
  // refresh, while one that turns from false to true does. That includes a finished run whose
  // state arrives only after mounting.
  const [wasOver] = useState(isOver)
  useEffect(() => {
    if (isOver && !wasOver) void conversation?.refreshMessages()
  }, [conversation, isOver, wasOver])
}
