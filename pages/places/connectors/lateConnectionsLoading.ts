import { createLateComponent } from "../../base/design-system/index.ts"

/** They draw the frame of whole pages, which the first ones do without. */
export const ConnectionsLoading = createLateComponent(
  async () => (await import("./ConnectionsLoading.tsx")).ConnectionsLoading
)

export const ConnectorLoading = createLateComponent(
  async () => (await import("./detail/ConnectorLoading.tsx")).ConnectorLoading
)
