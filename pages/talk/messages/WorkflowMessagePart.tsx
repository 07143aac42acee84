/*
 * Draws a workflow run inside an answer. The memoized part only reads the session and hands it on;
 * `WorkflowPart` adds the app setting and the message context, and decides whether anything is
 * shown.
 */
import { memo } from "react"
import type { UserSession } from "#shared/service/session.ts"
import { useAppSetting, useSession } from "../../service/account/index.ts"
import { useMessageContext, type WorkflowRunPart } from "../message-model/index.ts"
import type { PartProps } from "../message-parts/index.ts"
import { WorkflowExecution } from "../workflows/index.ts"

/** A workflow that the answer runs. */
export const WorkflowMessagePart = memo(function WorkflowMessagePart({
  part
}: PartProps<"workflow">) {
  return <WorkflowPart session={useSession()?.session ?? null} {...part} />
})

interface WorkflowPartProps extends Omit<WorkflowRunPart, "type"> {
  readonly session: UserSession | null
}

/** Nothing for people whose organization has no workflows. */
export function WorkflowPart({ session, ...workflow }: WorkflowPartProps) {
  const { value: isEnabled } = useAppSetting("workflowsEnabled")
  const message = useMessageContext()
  if (!message || !session || !isEnabled || !workflow.workflowVersionId) return null
  // A delegate execution of the part goes before the execution recorded on the message; null means
  // that neither is there.
  const workflowExecution = workflow.delegateExecution ?? message.workflowExecution ?? null
  return <WorkflowExecution {...workflow} message={message} workflowExecution={workflowExecution} />
}
