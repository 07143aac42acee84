/*
 * Gathers the parts of the directory editor that other modules import from one place. The
 * component comes through a dynamic import, while the path rules, the tree builder and the source
 * text lists are exported directly.
 */
import { createLateComponent } from "../design-system/index.ts"
import type { DirectoryFileEditorProps } from "./DirectoryFileEditor.tsx"

/**
 * From `DirectoryFileEditor.tsx` only types are taken statically. A static import of a value would
 * load the module at once and make the late loading pointless.
 */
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
export {
  buildDirectoryEditorFileTree,
  type EditorTreeNode
} from "./tree/buildDirectoryEditorFileTree.ts"
export { getSuggestedEditorPath } from "./paths/getSuggestedEditorPath.ts"
export {
  createDirectoryEditorPathContext,
  hasFileAncestor,
  type DirectoryEditorPathContext
} from "./paths/pathContext.ts"
export { followMove, isInside } from "./paths/relativePaths.ts"
export {
  validateDirectoryPendingPath,
  validateDirectoryRenamePath,
  validateFilePendingPath,
  type EntryPathCheck
} from "./paths/validateEntryPath.ts"
export { sourceTextExtensions, sourceTextFilenames } from "./source-text/matchesSourceTextFile.ts"
