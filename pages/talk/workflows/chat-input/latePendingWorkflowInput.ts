import { createLateComponent } from "../../../base/design-system/index.ts"
import type { PendingWorkflowInputProps } from "./PendingWorkflowInput.tsx"

/** Few answers run a workflow. */
export const PendingWorkflowInput = createLateComponent<PendingWorkflowInputProps>(
  async () => (await import("./PendingWorkflowInput.tsx")).PendingWorkflowInput
)
