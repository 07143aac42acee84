/*
 * Offers the editor as a component whose code is loaded by a dynamic import; a static import of
 * the component from here would defeat that, while type exports cost nothing.
 */
import { createLateComponent } from "../design-system/index.ts"
import type { DirectoryFileEditorProps } from "./DirectoryFileEditor.tsx"

export const DirectoryFileEditor = createLateComponent<DirectoryFileEditorProps>(
  async () => (await import("./DirectoryFileEditor.tsx")).DirectoryFileEditor
)
export type { DirectoryFileEditorProps } from "./DirectoryFileEditor.tsx"
export type {
  EditorEntry,
  EditorEntryType,
  EditorFile,
  EditorFileCapabilities
} from "./EditorFile.ts"
export type { EditorRename } from "./tree/useDirectoryTree.ts"
