import { createLateComponent } from "../../../base/design-system/index.ts"

/** What draws diagrams comes with the first one. */
export const LateDiagramPreview = createLateComponent(
  async () => (await import("./DiagramPreview.tsx")).DiagramPreview
)
