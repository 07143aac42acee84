/*
 * Builds the sets of taken paths that the path checks look into. Directories are not listed by the
 * host but derived from the file paths, joined by the ephemeral ones that hold no file yet.
 */
import { foldersAbove } from "#shared/helpers/values/foldersAbove.ts"
import type { EditorFile } from "../EditorFile.ts"
import { validateDirectoryEditorPath } from "./validateDirectoryEditorPath.ts"

/** The paths that are taken. */
export interface DirectoryEditorPathContext {
  readonly filePaths: ReadonlySet<string>
  /** Also those that exist only because something lies in them. */
  readonly directoryPaths: ReadonlySet<string>
}

export function createDirectoryEditorPathContext(
  files: readonly Pick<EditorFile, "path">[],
  ephemeralDirectoryPaths: readonly string[] = []
): DirectoryEditorPathContext {
  const filePaths = new Set(files.map(({ path }) => path))
  const directoryPaths = new Set(ephemeralDirectoryPaths)
  for (const path of [...filePaths, ...ephemeralDirectoryPaths]) {
    // `docs/deep/b.md` adds `docs/deep` and `docs`. An ephemeral `drafts/new` is in the set
    // already and adds `drafts`.
    for (const ancestor of foldersAbove(path)) directoryPaths.add(ancestor)
  }
  return { filePaths, directoryPaths }
}

/** Directories without files that can stand beside the files. */
export function getValidEphemeralDirectoryPaths(
  paths: readonly string[],
  files: readonly Pick<EditorFile, "path">[]
): string[] {
  const { filePaths } = createDirectoryEditorPathContext(files)
  // The Set drops duplicates and keeps the first order. A directory that files already imply is
  // kept too, since only files can stand in its way.
  return [...new Set(paths)].filter(
    (path) =>
      validateDirectoryEditorPath(path).isValid &&
      !filePaths.has(path) &&
      !hasFileAncestor(path, filePaths)
  )
}

/**
 * `ignoredFilePath` is a file about to leave its place, so it does not block a path below itself.
 */
export const hasFileAncestor = (
  path: string,
  filePaths: ReadonlySet<string>,
  ignoredFilePath?: string
): boolean =>
  foldersAbove(path).some((ancestor) => ancestor !== ignoredFilePath && filePaths.has(ancestor))
