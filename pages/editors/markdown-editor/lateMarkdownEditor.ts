/*
 * Wraps the editor in a component whose module comes by a dynamic import.
 */
import { createLateComponent } from "../../base/design-system/index.ts"
import type { MarkdownEditorProps } from "./editor/MarkdownEditor.tsx"

export const LateMarkdownEditor = createLateComponent<MarkdownEditorProps>(
  async () => (await import("./editor/MarkdownEditor.tsx")).MarkdownEditor
)
