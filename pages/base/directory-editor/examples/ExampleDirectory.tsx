/*
 * Keeps the file list in state and feeds it back to the editor, so that writes, renames and
 * deletions reported by the editor come back to it as new `files`. Each handler first calls the
 * one given in the props, then derives the next list from the latest state.
 */
import { useState } from "react"
import { DirectoryFileEditor, type DirectoryFileEditorProps } from "../DirectoryFileEditor.tsx"
import { filesOfEntry } from "../entryFiles.ts"
import { followMove } from "../paths/relativePaths.ts"

/** A host that keeps the files, as a form would. */
export function ExampleDirectory({ files: initialFiles, ...props }: DirectoryFileEditorProps) {
  // The prop counts on the first render only. A later change of it does not replace the state.
  const [files, setFiles] = useState(initialFiles)
  return (
    <DirectoryFileEditor
      {...props}
      files={files}
      onWriteFile={(path, content) => {
        props.onWriteFile?.(path, content)
        // A path that is not in the list yet is appended, so a write also creates files.
        setFiles((files) =>
          files.some((file) => file.path === path)
            ? files.map((file) => (file.path === path ? { ...file, content } : file))
            : [...files, { path, content }]
        )
      }}
      onRenamePath={(rename) => {
        props.onRenamePath?.(rename)
        const { entryType, oldPath, newPath } = rename
        setFiles((files) => {
          // The Set compares objects by identity, so the lookup has to run on the same array that
          // is mapped below. Moving `docs` to `old` turns `docs/a.md` into `old/a.md`.
          const moved = new Set(filesOfEntry(files, { entryType, path: oldPath }))
          return files.map((file) =>
            moved.has(file) ? { ...file, path: followMove(file.path, oldPath, newPath) } : file
          )
        })
      }}
      onDeletePath={(entry) => {
        props.onDeletePath?.(entry)
        setFiles((files) => {
          const deleted = new Set(filesOfEntry(files, entry))
          return files.filter((file) => !deleted.has(file))
        })
      }}
    />
  )
}
