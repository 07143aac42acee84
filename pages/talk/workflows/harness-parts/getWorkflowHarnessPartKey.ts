/*
 * Builds a key for a part from the ids it carries, and from its index where none is used.
 */
import type { WorkflowHarnessPart } from "./WorkflowHarnessPart.ts"

/** Stays with the part while the run goes on. */
export function getWorkflowHarnessPartKey(part: WorkflowHarnessPart, index: number): string {
  switch (part.type) {
    case "workflow_harness_working_step":
      // PartList adds later steps at the end, so the first id holds while the row grows. The index
      // serves only a row without steps.
      return `workflow-harness-${part.steps[0]?.id ?? index}`
    case "file_tool_call":
      return `file-tool-${part.toolId}`
    case "user_input":
      return part.target.type === "workflow-start"
        ? `workflow-start-${part.target.workflowVersionId}`
        : `workflow-user-input-${part.target.taskId}`
    case "canva":
      return `canva-${part.canvaId}-${part.canvaVersion}`
    case "connector_auth":
      return `connector-auth-${part.connectorId}`
    case "mcp_app_resource":
      return `mcp-app-${part.toolCall.id}`
    default:
      return `${index}-${part.type}`
  }
}
