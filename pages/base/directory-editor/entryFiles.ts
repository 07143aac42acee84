import type { EditorEntry, EditorFile, EditorFileCapabilities } from "./EditorFile.ts"
import { isInside } from "./paths/relativePaths.ts"

/** The file itself, or all that lie in the directory. */
export const filesOfEntry = <File extends Pick<EditorFile, "path">>(
  files: readonly File[],
  { entryType, path }: EditorEntry
): File[] =>
  files.filter((file) => (entryType === "file" ? file.path === path : isInside(file.path, path)))

/** A directory allows what all files in it allow. */
export const allowsChange = (
  files: readonly EditorFile[],
  entry: EditorEntry,
  capability: keyof EditorFileCapabilities
): boolean =>
  filesOfEntry(files, entry).every(({ capabilities }) => capabilities?.[capability] !== false)
