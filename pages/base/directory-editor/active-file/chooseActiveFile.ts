import type { EditorEntry, EditorFile } from "../EditorFile.ts"
import { filesOfEntry } from "../entryFiles.ts"

/** The file to show when nobody has chosen one: the first pinned one, or else the first. */
export function chooseFallbackFile<File extends EditorFile>(
  files: readonly File[],
  pinnedPaths: readonly string[]
): File | undefined {
  const selectable = files.filter(({ capabilities }) => capabilities?.canSelect !== false)
  for (const pinnedPath of pinnedPaths) {
    const pinned = selectable.find(({ path }) => path === pinnedPath)
    if (pinned) return pinned
  }
  return selectable[0]
}

export interface DeletedEntryInput<File extends EditorFile> {
  readonly activeFile: File | undefined
  readonly deletedEntry: EditorEntry
  readonly files: readonly File[]
  readonly pinnedPaths: readonly string[]
}

/** The active file stays unless it is deleted itself. */
export function chooseFileAfterDelete<File extends EditorFile>({
  activeFile,
  deletedEntry,
  files,
  pinnedPaths
}: DeletedEntryInput<File>): File | undefined {
  const deleted = new Set(filesOfEntry(files, deletedEntry))
  if (activeFile && !deleted.has(activeFile)) return activeFile
  return chooseFallbackFile(
    files.filter((file) => !deleted.has(file)),
    pinnedPaths
  )
}
