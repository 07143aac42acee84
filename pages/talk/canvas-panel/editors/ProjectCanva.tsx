/*
 * Shows a program's files as a tree with an editor and turns each operation on them into one new
 * text for the draft. Writing, renaming and deleting each make a changed folder from the current
 * record, which is serialized whole and handed to `onChange`. The draft's new text then comes back
 * as the next `canva`.
 */
import { useMemo, useState } from "react"
import type { CanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import { DirectoryFileEditor } from "../../../base/directory-editor/index.ts"
import {
  deleteReactCanvasDirectoryPath,
  getReactCanvasDirectoryFiles,
  isReactCanvasPath,
  renameReactCanvasDirectoryPath,
  updateReactCanvasDirectoryFile
} from "../../../documents/canvas-records/index.ts"
import { writeProject } from "../drafts/editedText.ts"
import type { EditorAreaProps } from "./EditorAreaProps.ts"
import { SelectedCodeMenu } from "./SelectedCodeMenu.tsx"
import type { CodeEditor } from "./useSelectedCode.ts"

export interface ProjectCanvaProps extends EditorAreaProps {
  readonly activePath: string
  readonly onActivePathChange: (path: string) => void
}

/** The files of a small program. */
export function ProjectCanva({
  canva,
  isWriting,
  activePath,
  onActivePathChange,
  onChange
}: ProjectCanvaProps) {
  const files = useMemo(() => getReactCanvasDirectoryFiles(canva), [canva])
  const [editor, setEditor] = useState<CodeEditor | null>(null)
  // Undefined when nothing can be changed. The spread below then adds none of the three handlers,
  // instead of passing handlers that do nothing.
  const write = onChange && ((folder: CanvasFolder) => onChange(writeProject(folder)))
  return (
    <>
      <DirectoryFileEditor
        files={files}
        activePath={activePath}
        onActivePathChange={onActivePathChange}
        isGenerating={isWriting}
        fileTreeVisibility="toggleable"
        canHavePath={isReactCanvasPath}
        onMount={setEditor}
        {...(write && {
          // Starts from `canva`, which already holds the draft's edits, so changing one file keeps
          // earlier changes to the others.
          onWriteFile: (path, fileContent) =>
            write(updateReactCanvasDirectoryFile({ ...canva, path, fileContent })),
          onRenamePath: (operation) =>
            write(renameReactCanvasDirectoryPath({ ...canva, operation })),
          onDeletePath: (operation) =>
            write(deleteReactCanvasDirectoryPath({ ...canva, operation }))
        })}
      />
      <SelectedCodeMenu canva={canva} editor={editor} />
    </>
  )
}
