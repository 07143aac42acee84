import { createLateComponent } from "../../base/design-system/index.ts"

/** Draws the frame of whole pages, which the first ones do without. */
export const ConnectionsLoading = createLateComponent(
  async () => (await import("./ConnectionsLoading.tsx")).ConnectionsLoading
)
