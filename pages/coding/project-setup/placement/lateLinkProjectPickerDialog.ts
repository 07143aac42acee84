import { createLateComponent } from "../../../base/design-system/index.ts"
import type { LinkProjectPickerDialogProps } from "./LinkProjectPickerDialog.tsx"

/** Its scripts come after the page that can open it. */
export const LateLinkProjectPickerDialog = createLateComponent<LinkProjectPickerDialogProps>(
  async () => (await import("./LinkProjectPickerDialog.tsx")).LinkProjectPickerDialog
)
