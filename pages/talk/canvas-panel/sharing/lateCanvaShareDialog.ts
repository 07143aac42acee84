import { createLateComponent } from "../../../base/design-system/index.ts"
import type { CanvaShareDialogControllerProps } from "./CanvaShareDialogController.tsx"

/** Few documents are shared. */
export const CanvaShareDialogController = createLateComponent<CanvaShareDialogControllerProps>(
  async () => (await import("./CanvaShareDialogController.tsx")).CanvaShareDialogController
)
