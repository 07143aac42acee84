import { createLateComponent } from "../../../../base/design-system/index.ts"
import type { OutputPreviewProps } from "./OutputPreview.tsx"

/** Editors and viewers are large, and few look at an output. */
export const LateOutputPreview = createLateComponent<OutputPreviewProps>(
  async () => (await import("./OutputPreview.tsx")).OutputPreview
)
