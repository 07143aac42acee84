export type { PendingWorkflowInputProps } from "./chat-input/PendingWorkflowInput.tsx"
export type { WorkflowExecutionProps } from "./view/WorkflowExecution.tsx"
