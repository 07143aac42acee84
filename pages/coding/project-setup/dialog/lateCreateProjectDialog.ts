import { createLateComponent } from "../../../base/design-system/index.ts"
import type { CreateProjectDialogProps } from "./CreateProjectDialog.tsx"

/** Its scripts come after the page that can open it. */
export const LateCreateProjectDialog = createLateComponent<CreateProjectDialogProps>(
  async () => (await import("./CreateProjectDialog.tsx")).CreateProjectDialog
)
