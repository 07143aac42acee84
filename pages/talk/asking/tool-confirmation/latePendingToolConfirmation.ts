import { createLateComponent } from "../../../base/design-system/index.ts"
import type { PendingToolConfirmationProps } from "./PendingToolConfirmation.tsx"

/** Few answers ask for leave. */
export const PendingToolConfirmation = createLateComponent<PendingToolConfirmationProps>(
  async () => (await import("./PendingToolConfirmation.tsx")).PendingToolConfirmation
)
