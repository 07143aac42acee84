/*
 * Builds the actions for one run and hands them down through the context. The key of the hosting
 * answer is joined with the workflow version; if either is missing, the actions return without
 * calling the service and the run counts as read-only. Starts and answers go through the
 * interaction hook, answers by way of the run object for that execution, which shows them before
 * they are confirmed. Cancelling calls the service directly.
 */
import { useMemo, useRef, type ReactNode } from "react"
import type { MessageKey } from "#shared/records/chat/index.ts"
import type { WorkflowMessageKey } from "#shared/service/workflow.ts"
import { apiWithoutReact } from "../../../service/query/index.ts"
import type { WorkflowToolCall } from "../../message-model/index.ts"
import { useActiveChatInputWorkflowInteraction } from "./useActiveChatInputWorkflowInteraction.ts"
import { WorkflowRunContext, type WorkflowRunActions } from "./WorkflowRunContext.ts"
import { getWorkflowRun } from "./workflowRuns.ts"

interface ActiveWorkflowProviderProps {
  readonly chatId: string
  readonly workflowVersionId: string | null
  /** The answer that hosts the run. */
  readonly lastAssistantMessage: MessageKey | null
  /** Null when the answer has no call that tells how the run ends. */
  readonly workflowToolCall: WorkflowToolCall | null
  /** Null until the run has started. */
  readonly executionId: string | null
  readonly isReadOnly: boolean
  readonly children: ReactNode
}

/** Lets whatever stands inside start, answer and cancel the run of one answer. */
export function ActiveWorkflowProvider({
  chatId,
  workflowVersionId,
  lastAssistantMessage,
  workflowToolCall,
  executionId,
  isReadOnly,
  children
}: ActiveWorkflowProviderProps) {
  // Taken apart so that the memo below depends on the two values: a new message object with the
  // same id and version keeps the same host.
  const { id, version } = lastAssistantMessage ?? {}
  const host = useMemo<WorkflowMessageKey | null>(
    () => (id === undefined || version === undefined ? null : { chatId, id, version }),
    [chatId, id, version]
  )
  const interaction = useActiveChatInputWorkflowInteraction(host)
  // Holds the start under way. A ref outlives the memo of the actions, so a press after a render
  // still finds it.
  const starting = useRef<Promise<void>>(null)
  const hasToolCall = workflowToolCall !== null
  const actions = useMemo((): WorkflowRunActions => {
    // This is false or null unless both parts are known, and each action checks it first.
    const hosted = workflowVersionId !== null &&
      host && { workflowVersionId, assistantMessageKey: host }
    return {
      name: JSON.stringify([chatId, id, version]),
      isReadOnly: isReadOnly || !hosted,
      async start(input) {
        if (!hosted) return
        // A second press means the same run.
        starting.current ??= interaction.start({ ...hosted, input }).finally(() => {
          // Cleared after a failure too, so that a rejected start can be tried again.
          starting.current = null
        })
        await starting.current
      },
      async answer(answer) {
        // Before the run has an execution id there is no step to answer.
        if (!hosted || executionId === null) return
        const { taskId, input } = answer
        // The run calls this callback to send, unless the step already has an answer; then the
        // earlier promise is returned.
        await getWorkflowRun(executionId).answer(answer, () =>
          interaction.answer({ ...hosted, executionId, taskId, input })
        )
      },
      async cancel() {
        if (!hosted) return
        await apiWithoutReact.workflow.cancel.mutate({
          ...hosted,
          skipMessageToolCallUpdateOnCompletion: !hasToolCall
        })
      }
    }
  }, [
    chatId,
    executionId,
    hasToolCall,
    host,
    id,
    interaction,
    isReadOnly,
    version,
    workflowVersionId
  ])
  return <WorkflowRunContext value={actions}>{children}</WorkflowRunContext>
}
