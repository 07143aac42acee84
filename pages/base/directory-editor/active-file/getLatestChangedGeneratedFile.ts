import type { EditorFile } from "../EditorFile.ts"

/** The file to show while files are written by the assistant. */
export const getLatestChangedGeneratedFile = <File extends EditorFile>(
  files: readonly File[],
  previousFileContentByPath: ReadonlyMap<string, string>
): File | undefined =>
  files.findLast(
    ({ path, content, capabilities }) =>
      capabilities?.canEdit !== false &&
      capabilities?.canSelect !== false &&
      content !== previousFileContentByPath.get(path) &&
      content.trim() !== ""
  )
