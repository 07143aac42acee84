import { createLateComponent } from "../../../base/design-system/index.ts"
import type { EditProjectDialogProps } from "./EditProjectDialog.tsx"

/** Its scripts come after the page that can open it. */
export const LateEditProjectDialog = createLateComponent<EditProjectDialogProps>(
  async () => (await import("./EditProjectDialog.tsx")).EditProjectDialog
)
