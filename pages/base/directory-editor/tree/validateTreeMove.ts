/*
 * Decides whether a dragged entry may land in a directory, and moves nothing itself. What rules
 * out the entry as such comes first and answers "unsupported". Only then is the new path built and
 * given to the check for a file or for a directory, along with the old path.
 */
import { nameOfPath } from "#shared/desktop/links/index.ts"
import type { EditorEntry, EditorFile } from "../EditorFile.ts"
import { allowsChange, filesOfEntry } from "../entryFiles.ts"
import type { DirectoryEditorPathContext } from "../paths/pathContext.ts"
import { joinPath } from "../paths/relativePaths.ts"
import type { PathCheck } from "../paths/validateDirectoryEditorPath.ts"
import {
  validateDirectoryRenamePath,
  validateFilePendingPath,
  type EntryPathReason
} from "../paths/validateEntryPath.ts"

export type TreeMoveCheck = PathCheck<EntryPathReason | "unsupported">

export interface TreeMove {
  /** Directories without files move without the host. */
  readonly canMoveFiles: boolean
  readonly entry: EditorEntry | null
  readonly files: readonly EditorFile[]
  readonly pathContext: DirectoryEditorPathContext
  /** Empty for the top. */
  readonly targetDirectoryPath: string
}

/** Whether an entry can go into another directory, under its own name. */
export function validateTreeMove({
  canMoveFiles,
  entry,
  files,
  pathContext,
  targetDirectoryPath
}: TreeMove): TreeMoveCheck {
  if (!entry) return { isValid: false, reason: "unsupported" }
  const { entryType, path } = entry
  const { filePaths, directoryPaths } = pathContext
  // It may have gone while it was dragged.
  const isThere = (entryType === "file" ? filePaths : directoryPaths).has(path)
  // Without `canMoveFiles`, a directory still passes if `filesOfEntry` finds nothing for it.
  const isMovable = canMoveFiles || filesOfEntry(files, entry).length === 0
  if (!isThere || !isMovable || !allowsChange(files, entry, "canMove")) {
    return { isValid: false, reason: "unsupported" }
  }
  const newPath = joinPath(targetDirectoryPath, nameOfPath(path))
  // Dropped on the directory in which it already lies: "src/a.md" into "src" is "src/a.md" again.
  if (newPath === path) return { isValid: false, reason: "path-already-exists" }
  return entryType === "file"
    ? validateFilePendingPath(newPath, pathContext, path)
    : validateDirectoryRenamePath({ files, pathContext, newPath, oldPath: path })
}
