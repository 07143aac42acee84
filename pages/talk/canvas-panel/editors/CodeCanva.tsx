import { useState } from "react"
import { FileCodeEditor } from "../../../base/code-editor/index.ts"
import { CanvaBubbleMenu, useCanvaContext } from "../../canvases/index.ts"
import type { EditorAreaProps } from "./EditorAreaProps.ts"
import { toFileName } from "./toFileName.ts"
import { useSelectedCode, type CodeEditor } from "./useSelectedCode.ts"

export function CodeCanva({ canva, text, label, isWriting, onChange }: EditorAreaProps) {
  const { areActionsDisabled } = useCanvaContext()
  const [editor, setEditor] = useState<CodeEditor | null>(null)
  const selected = useSelectedCode(areActionsDisabled ? null : editor)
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
      <CanvaBubbleMenu
        canva={canva}
        anchor={selected}
        readPlainContent={() => selected?.text ?? ""}
        onResetSelection={() => selected?.reset()}
      />
    </>
  )
}
