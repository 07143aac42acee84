/*
 * Edits a document that is a single file of code, read-only when no `onChange` is given, with the
 * menu for selected code beside it.
 */
import { useState } from "react"
import { FileCodeEditor } from "../../../base/code-editor/index.ts"
import type { EditorAreaProps } from "./EditorAreaProps.ts"
import { SelectedCodeMenu } from "./SelectedCodeMenu.tsx"
import { toFileName } from "./toFileName.ts"
import type { CodeEditor } from "./useSelectedCode.ts"

export function CodeCanva({ canva, text, label, isWriting, onChange }: EditorAreaProps) {
  // Kept as state and not as a ref, so that mounting the editor renders again and the menu
  // receives it.
  const [editor, setEditor] = useState<CodeEditor | null>(null)
  return (
    <>
      <FileCodeEditor
        fileName={toFileName(canva)}
        content={text}
        label={label}
        isReadOnly={!onChange}
        isGenerating={isWriting}
        onChange={onChange}
        onMount={setEditor}
      />
      <SelectedCodeMenu canva={canva} editor={editor} />
    </>
  )
}
