/*
 * Puts the preview behind a dynamic import, so it loads apart from its importers.
 */
import { createLateComponent } from "../../base/design-system/index.ts"
import type { CanvaPreviewProps } from "./CanvaPreview.tsx"

export const CanvaPreview = createLateComponent<CanvaPreviewProps>(
  async () => (await import("./CanvaPreview.tsx")).CanvaPreview
)
