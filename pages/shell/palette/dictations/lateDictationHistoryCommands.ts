import { createLateComponent } from "../../../base/design-system/index.ts"

/** The window is drawn first. */
export const DictationHistoryCommands = createLateComponent(
  async () => (await import("./DictationHistoryCommands.tsx")).DictationHistoryCommands
)
