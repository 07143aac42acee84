/*
 * Wraps the table editor in a dynamic import, so its code loads separately.
 */
import { createLateComponent } from "../../base/design-system/index.ts"
import type { TableFileEditorProps } from "./TableFileEditor.tsx"

export const LateTableFileEditor = createLateComponent<TableFileEditorProps>(
  async () => (await import("./TableFileEditor.tsx")).TableFileEditor
)
