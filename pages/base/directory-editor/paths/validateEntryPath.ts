/*
 * Decides whether a file or a directory may take a path, given what is there already. The text of
 * the path is checked first, then the sets of the context. An entry of the same kind at the path
 * gives `path-already-exists`; one of the other kind, or a file on the way to it, gives
 * `path-conflict`. Moving a directory adds a check of each file that goes along.
 */
import type { EditorEntryType, EditorFile } from "../EditorFile.ts"
import { hasFileAncestor, type DirectoryEditorPathContext } from "./pathContext.ts"
import { followMove, isInside } from "./relativePaths.ts"
import { validateDirectoryEditorPath, type PathCheck } from "./validateDirectoryEditorPath.ts"

export type EntryPathReason = "invalid-path" | "path-already-exists" | "path-conflict"
export type EntryPathCheck = PathCheck<EntryPathReason>

/** `ignoredFilePath` is about to be free: the file that is renamed. */
export function validateFilePendingPath(
  path: string,
  { filePaths, directoryPaths }: DirectoryEditorPathContext,
  ignoredFilePath?: string
): EntryPathCheck {
  if (!validateDirectoryEditorPath(path).isValid) return refuse("invalid-path")
  if (path !== ignoredFilePath && filePaths.has(path)) return refuse("path-already-exists")
  if (directoryPaths.has(path)) return refuse("path-conflict")
  // `SKILL.md` may become `SKILL.md/a`, since the only file on the way is the one that leaves.
  if (hasFileAncestor(path, filePaths, ignoredFilePath)) return refuse("path-conflict")
  return { isValid: true, path }
}

export function validateDirectoryPendingPath(
  path: string,
  { filePaths, directoryPaths }: DirectoryEditorPathContext
): EntryPathCheck {
  if (!validateDirectoryEditorPath(path).isValid) return refuse("invalid-path")
  // The kinds are the other way round from the check for files: here a directory at the path is
  // the duplicate and a file is the conflict.
  if (directoryPaths.has(path)) return refuse("path-already-exists")
  if (filePaths.has(path) || hasFileAncestor(path, filePaths)) return refuse("path-conflict")
  return { isValid: true, path }
}

export const validateNewEntryPath = (
  entryType: EditorEntryType,
  path: string,
  pathContext: DirectoryEditorPathContext
): EntryPathCheck =>
  entryType === "file"
    ? validateFilePendingPath(path, pathContext)
    : validateDirectoryPendingPath(path, pathContext)

/**
 * `files` has to hold all files, not just those that move, or a collision with the others goes
 * unnoticed.
 */
export interface DirectoryMove {
  readonly files: readonly Pick<EditorFile, "path">[]
  readonly oldPath: string
  readonly newPath: string
  readonly pathContext: DirectoryEditorPathContext
}

/** Whether a directory can go elsewhere with all that lies in it, and nothing is written over. */
export function validateDirectoryMovePath({
  files,
  oldPath,
  newPath,
  pathContext
}: DirectoryMove): EntryPathCheck {
  // The new path must be free, so two directories are never merged. A path inside `oldPath` is not
  // refused here; `validateDirectoryRenamePath` does that beforehand.
  const check = validateDirectoryPendingPath(newPath, pathContext)
  if (!check.isValid) return check
  // Paths of files that move along become free, so only the files outside can be in the way.
  const outsidePaths = new Set<string>()
  const movedPaths: string[] = []
  for (const { path } of files) {
    // With `docs` going to `old/docs`, `docs/deep/b.md` becomes `old/docs/deep/b.md`.
    if (isInside(path, oldPath)) movedPaths.push(followMove(path, oldPath, newPath))
    else outsidePaths.add(path)
  }
  for (const path of movedPaths) {
    if (outsidePaths.has(path)) return refuse("path-already-exists")
    if (pathContext.directoryPaths.has(path)) return refuse("path-conflict")
    if (hasFileAncestor(path, outsidePaths)) return refuse("path-conflict")
  }
  // This holds the new path of the directory itself. A directory without files gets here directly,
  // as no moved path is left to check.
  return check
}

/** The same for a new path that somebody has chosen: a directory cannot lie in itself. */
export const validateDirectoryRenamePath = (move: DirectoryMove): EntryPathCheck =>
  isInside(move.newPath, move.oldPath) ? refuse("path-conflict") : validateDirectoryMovePath(move)

/**
 * `as const` keeps `isValid` as the literal `false`, which the union needs to tell both results
 * apart.
 */
const refuse = (reason: EntryPathReason) => ({ isValid: false, reason }) as const
