export { PendingWorkflowInput } from "./chat-input/latePendingWorkflowInput.ts"
export { WorkflowExecution } from "./view/lateWorkflowExecution.ts"
