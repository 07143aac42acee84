import { createLateComponent } from "../../../base/design-system/index.ts"
import type { PartProps } from "../parts/PartProps.ts"

/** Few answers have one, and it brings a library for dates along. */
export const ScheduledTaskMessagePart = createLateComponent<PartProps<"scheduled_task">>(
  async () => (await import("./ScheduledTaskMessagePart.tsx")).ScheduledTaskMessagePart
)
