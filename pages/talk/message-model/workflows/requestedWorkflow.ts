import { isObject } from "#shared/records/tool-calls/index.ts"

/** The type of chunks with which answers once asked for a tool. The chat itself knows it no more. */
export const legacyExecuteToolType: string = "execute_tool"

interface LegacyExecuteToolChunk {
  readonly toolCallName: string
  readonly arguments: { readonly type: string; readonly value?: unknown }
}

interface RequestedWorkflow {
  readonly workflowVersionId: string
  readonly workflowName: string
}

/** The tool that runs workflows. */
const callWorkflowToolName = "call_workflow"

/** The workflow that an older answer wants to run. Null when it wants anything else. */
export function getRequestedWorkflowFromLegacyExecuteToolChunk({
  toolCallName,
  arguments: { type, value }
}: LegacyExecuteToolChunk): RequestedWorkflow | null {
  if (toolCallName !== callWorkflowToolName || type === "none" || !isObject(value)) return null
  const { workflowVersionId, workflowName } = value
  if (typeof workflowVersionId !== "string" || typeof workflowName !== "string") return null
  return { workflowVersionId, workflowName }
}
