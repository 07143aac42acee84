import { createLateComponent } from "../../../base/design-system/index.ts"
import type { PendingAppCallsProps } from "./PendingAppCalls.tsx"

/** Few answers use an app. */
export const PendingAppCalls = createLateComponent<PendingAppCallsProps>(
  async () => (await import("./PendingAppCalls.tsx")).PendingAppCalls
)
