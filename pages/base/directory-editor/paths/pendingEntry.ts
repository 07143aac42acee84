/*
 * Turns what is typed into the tree into a check of the path it would give. New entries go to the
 * rules for new paths, renamed ones to those for files or directories, which also get the old
 * path.
 */
import type { EditorEntryType, EditorFile } from "../EditorFile.ts"
import type { DirectoryEditorPathContext } from "./pathContext.ts"
import { joinPath } from "./relativePaths.ts"
import {
  validateDirectoryRenamePath,
  validateFilePendingPath,
  validateNewEntryPath,
  type EntryPathCheck,
  type EntryPathReason
} from "./validateEntryPath.ts"

/** What is being typed into the tree. */
export interface PendingTreeEntry {
  readonly entryType: EditorEntryType
  readonly mode: "create" | "rename"
  readonly parentPath: string
  /** What is renamed. */
  readonly targetPath?: string | undefined
  /** The name of a file that is renamed, or else a whole path. */
  readonly value: string
  readonly error?: EntryPathReason | undefined
}

export interface PendingTreeEntryInput {
  readonly files: readonly Pick<EditorFile, "path">[]
  readonly pathContext: DirectoryEditorPathContext
  readonly pendingEntry: PendingTreeEntry
}

export function validatePendingTreeEntry({
  files,
  pathContext,
  pendingEntry: { entryType, mode, parentPath, targetPath, value }
}: PendingTreeEntryInput): EntryPathCheck {
  // For a new entry the value is the whole path already, so `parentPath` is not joined to it.
  if (mode === "create") return validateNewEntryPath(entryType, value, pathContext)
  if (targetPath === undefined) return { isValid: false, reason: "invalid-path" }
  const isFile = entryType === "file"
  // `c.md` typed for `docs/a.md` gives `docs/c.md`, whereas a directory's value is taken as it
  // stands.
  const newPath = isFile ? joinPath(parentPath, value) : value
  // An unchanged path has to pass before the checks below, which would find a directory's own path
  // among the taken ones and refuse it.
  if (newPath === targetPath) return { isValid: true, path: newPath }
  return isFile
    ? validateFilePendingPath(newPath, pathContext, targetPath)
    : validateDirectoryRenamePath({ files, pathContext, newPath, oldPath: targetPath })
}
