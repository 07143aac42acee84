export { type McpAppPart, getMcpAppProvider } from "./McpAppPart.ts"
export { useMessageContext, MessageContext, type MessagePlace } from "./MessageContext.ts"
export type {
  MessagePart,
  PartOf,
  WorkflowRunPart,
  WorkingStep,
  ToolCallConfirmationPart,
  WorkingStepPart
} from "./MessagePart.ts"
export { joinNeighbours } from "./joinNeighbours.ts"
export { createKeepSame } from "./keepSame.ts"
export {
  PLACEHOLDER_ASSISTANT_MESSAGE_ID,
  createPlaceholderAssistantMessage
} from "./messages/createPlaceholderAssistantMessage.ts"
export { findReference } from "./messages/findReference.ts"
export { processAssistantMessageChunks } from "./processAssistantMessageChunks.ts"
export { formatToolCallArguments } from "./tool-calls/formatToolCallArguments.ts"
export {
  type ToolPermissionIdentity,
  getDesktopBrowserOpenTabTarget
} from "./tool-calls/getDesktopBrowserOpenTabTarget.ts"
export { readSearchResults, type SearchResult } from "./tool-calls/readSearchResults.ts"
export {
  getSupportedToolCallName,
  TOOL_CALL_NAME_TO_ICON,
  type SupportedToolCallName
} from "./tool-calls/supportedToolCalls.ts"
export {
  type ToolCallDisplay,
  taskCallbackToToolCallDisplay
} from "./tool-calls/taskCallbackToToolCallDisplay.ts"
export { toReadUiResourceInput, refreshPluginViewUiResources } from "./tool-calls/uiResources.ts"
export { getPendingHarnessDelegateExecution } from "./workflows/getPendingHarnessDelegateExecution.ts"
export { type WorkflowToolCall, getWorkflowToolCall } from "./workflows/getWorkflowToolCall.ts"
export {
  legacyExecuteToolType,
  getRequestedWorkflowFromLegacyExecuteToolChunk
} from "./workflows/requestedWorkflow.ts"
export { getWorkflowRunPart } from "./workflows/workflowRunPart.ts"
export { adaptWorkingStepsToHarnessSteps } from "./working-steps/adaptWorkingStepsToHarnessSteps.ts"
export { appendOptimisticWorkingStepsPart } from "./working-steps/appendOptimisticWorkingStepsPart.ts"
export { getActiveHarnessWorkingStepIndex } from "./working-steps/getActiveHarnessWorkingStepIndex.ts"
export { hasKnowledgeFileChange } from "./working-steps/hasKnowledgeFileChange.ts"
export { interruptAbandonedCalls } from "./working-steps/interruptAbandonedCalls.ts"
export { narrateWorkingStepParts } from "./working-steps/narrateWorkingStepParts.ts"
export { readToolWork, type ToolWork } from "./working-steps/readToolWork.ts"
export { toolCallChunkToWorkingStepPart } from "./working-steps/toolCallChunkToWorkingStepPart.ts"
