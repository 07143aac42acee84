/*
 * Wraps the payload of an app step in the shape of a finished or running tool call, so that the
 * app can be drawn like one from an answer.
 */
import { isRecord } from "#shared/helpers/json-schema/index.ts"
import type { WorkflowMcpAppPayload, WorkflowStep } from "#shared/records/workflows/index.ts"
import type { McpAppPart } from "../../message-model/index.ts"

export interface WorkflowMcpAppPartOptions {
  readonly executionId: string
  readonly stepId: string
  readonly status: WorkflowStep["status"]
  readonly startTime: number
  readonly endTime: number | undefined
  readonly payload: WorkflowMcpAppPayload | undefined
}

/** An app that a run shows, as if an answer had called its tool. Null while there is none to show. */
export function buildWorkflowMcpAppPart({
  executionId,
  stepId,
  status,
  startTime,
  endTime,
  payload
}: WorkflowMcpAppPartOptions): McpAppPart | null {
  if (!payload || !isMcpAppUri(payload.uri)) return null
  const { uri, connector_id: integrationId = "", tool_name: name = "mcp_app" } = payload
  const publicResult = getTextToolResult(payload.tool_result)
  const metadata = isRecord(payload.tool_result) ? payload.tool_result["metadata"] : undefined
  // Step "a" of run "run" gets the id "workflow-run-a", from which the key of the part is made. A
  // failed step is done without success, and absent optional values leave no field behind.
  return {
    type: "mcp_app_resource",
    uri,
    integrationId,
    toolCall: {
      type: "tool_call",
      toolType: "raw",
      id: `workflow-${executionId}-${stepId}`,
      name,
      isDone: status !== "running" && status !== "retrying",
      success: status === "success",
      isInterrupted: false,
      startTime,
      ...(endTime !== undefined && { endTime }),
      ...(payload.tool_arguments && { publicArguments: { ...payload.tool_arguments } }),
      ...(publicResult !== undefined && { publicResult }),
      ...(isRecord(metadata) && { publicMetadata: { ...metadata } }),
      turn: 0
    }
  }
}

const isMcpAppUri = (uri: string): boolean => uri.startsWith("ui://")

/** A text, or the protocol's list of contents. */
function getTextToolResult(result: unknown): unknown {
  // A record with the content "Free" gives "Free", and so does the bare text. A number gives
  // undefined, which leaves publicResult out.
  const content = isRecord(result) ? result["content"] : result
  return typeof content === "string" || Array.isArray(content) ? content : undefined
}
