export type {
  WorkflowExecutionState,
  WorkflowMcpAppPayload,
  WorkflowRunEvent,
  WorkflowRunStatus,
  WorkflowStep,
  WorkflowStepOf,
  WorkflowSteps,
  WorkflowTodo
} from "./WorkflowExecutionState.ts"
export {
  getRunEventsUrl,
  runEventsPath,
  runEventsPulseMs,
  type RunEventsRequest
} from "./runEvents.ts"
export {
  workflowDefinitionSchema,
  workflowExecutionSchema,
  workflowToolCallParameterSchema,
  type WorkflowDefinition,
  type WorkflowExecutionRecord,
  type WorkflowToolCallParameters
} from "../chat/workflowRecords.ts"
