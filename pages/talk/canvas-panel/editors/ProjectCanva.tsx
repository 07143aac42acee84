import { useMemo, useState } from "react"
import { REACT_CANVAS_ENTRY_FILE_PATH } from "#shared/records/canvas/canvasFileNames.ts"
import type { CanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import { DirectoryFileEditor } from "../../../base/directory-editor/index.ts"
import {
  deleteReactCanvasDirectoryPath,
  getReactCanvasDirectoryFiles,
  renameReactCanvasDirectoryPath,
  updateReactCanvasDirectoryFile
} from "../../../documents/canvas-directory/index.ts"
import { writeProject } from "../drafts/editedText.ts"
import type { EditorAreaProps } from "./EditorAreaProps.ts"

/** The files of a small program. */
export function ProjectCanva({ canva, isWriting, onChange }: EditorAreaProps) {
  const files = useMemo(() => getReactCanvasDirectoryFiles(canva), [canva])
  const [activePath, setActivePath] = useState(REACT_CANVAS_ENTRY_FILE_PATH)
  const write = onChange && ((folder: CanvasFolder) => onChange(writeProject(folder)))
  return (
    <DirectoryFileEditor
      files={files}
      activePath={activePath}
      onActivePathChange={setActivePath}
      isGenerating={isWriting}
      fileTreeVisibility="toggleable"
      {...(write && {
        onWriteFile: (path, fileContent) =>
          write(updateReactCanvasDirectoryFile({ ...canva, path, fileContent })),
        onRenamePath: (operation) => write(renameReactCanvasDirectoryPath({ ...canva, operation })),
        onDeletePath: (operation) => write(deleteReactCanvasDirectoryPath({ ...canva, operation }))
      })}
    />
  )
}
