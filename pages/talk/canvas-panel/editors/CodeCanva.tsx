import { FileCodeEditor } from "../../../base/code-editor/index.ts"
import type { EditorAreaProps } from "./EditorAreaProps.ts"
import { toFileName } from "./toFileName.ts"

export const CodeCanva = ({ canva, text, label, isWriting, onChange }: EditorAreaProps) => (
  <FileCodeEditor
    fileName={toFileName(canva)}
    content={text}
    label={label}
    isReadOnly={!onChange}
    isGenerating={isWriting}
    onChange={onChange}
  />
)
