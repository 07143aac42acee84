import { createLateComponent } from "../../../base/design-system/index.ts"
import type { DockedPanelsProps } from "./DockedPanels.tsx"

/** A conversation that has panels is drawn with them: a dock that came later would draw it anew. */
export const DockedPanels = createLateComponent<DockedPanelsProps>(
  async () => (await import("./DockedPanels.tsx")).DockedPanels
)
