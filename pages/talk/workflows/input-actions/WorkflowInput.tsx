/*
 * Picks the form by where the answer goes: a "workflow-start" target gets the form that starts a
 * run, any other the form that answers a step. The part's content becomes the default value, so a
 * given answer shows again.
 */
import type { WorkflowUserInputPart } from "../harness-parts/WorkflowHarnessPart.ts"
import { WorkflowStartAction } from "./WorkflowStartAction.tsx"
import { WorkflowUserInputAction } from "./WorkflowUserInputAction.tsx"

/** The form of a part, with what its answer does. */
export function WorkflowInput({ part }: { readonly part: WorkflowUserInputPart }) {
  const { hiddenFields, schema, content, inputValidated, target } = part
  const props = { hiddenFields, schema, defaultValue: content, inputValidated }
  return target.type === "workflow-start" ? (
    <WorkflowStartAction {...props} workflowVersionId={target.workflowVersionId} />
  ) : (
    <WorkflowUserInputAction
      {...props}
      customTaskId={target.taskId}
      workflowExecutionId={target.executionId}
    />
  )
}
