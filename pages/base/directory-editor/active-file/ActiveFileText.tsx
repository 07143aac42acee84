import { useEffect, useMemo, useState } from "react"
import {
  FileCodeEditor,
  type FileCodeEditorProps,
  type SyncIdentifier
} from "../../code-editor/index.ts"
import type { EditorFile } from "../EditorFile.ts"

export interface FileAreaProps {
  readonly file: EditorFile
  readonly isReadOnly: boolean
  readonly isGenerating: boolean
  readonly syncIdentifier: SyncIdentifier | undefined
  readonly onMount: FileCodeEditorProps["onMount"]
  readonly onChange: (content: string) => void
}

type MountedEditor = Parameters<NonNullable<FileCodeEditorProps["onMount"]>>[0]

export function ActiveFileText({ file, syncIdentifier, onMount, ...editorProps }: FileAreaProps) {
  const { path, content, displayName, placeholder = "" } = file
  const [editor, setEditor] = useState<MountedEditor>()
  useEffect(() => editor?.updateOptions({ placeholder }), [editor, placeholder])
  const fileIdentifier = useMemo(
    () => syncIdentifier && { ...syncIdentifier, id: `${syncIdentifier.id}/${path}` },
    [syncIdentifier, path]
  )
  return (
    <FileCodeEditor
      {...editorProps}
      fileName={path}
      content={content}
      label={displayName ?? path}
      syncIdentifier={fileIdentifier}
      onMount={(mounted, editorModule) => {
        setEditor(mounted)
        onMount?.(mounted, editorModule)
      }}
    />
  )
}
