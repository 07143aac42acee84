/*
 * Loads ConnectorDialog by dynamic import when needed; the static import brings only its props
 * type.
 */
import { createLateComponent } from "../../../base/design-system/index.ts"
import type { ConnectorDialogProps } from "./ConnectorDialog.tsx"

export const ConnectorDialog = createLateComponent<ConnectorDialogProps>(
  async () => (await import("./ConnectorDialog.tsx")).ConnectorDialog
)
