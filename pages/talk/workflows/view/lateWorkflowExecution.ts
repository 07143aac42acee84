import { createLateComponent } from "../../../base/design-system/index.ts"
import type { WorkflowExecutionProps } from "./WorkflowExecution.tsx"

/** Few answers run a workflow. */
export const WorkflowExecution = createLateComponent<WorkflowExecutionProps>(
  async () => (await import("./WorkflowExecution.tsx")).WorkflowExecution
)
