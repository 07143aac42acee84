import { createLateComponent } from "../../../base/design-system/index.ts"

/** Draws the frame of a whole page, which the first ones do without. */
export const AgentsLoading = createLateComponent(
  async () => (await import("./AgentsLoading.tsx")).AgentsLoading
)
