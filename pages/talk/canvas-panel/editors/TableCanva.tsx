import { choosePreview } from "../../../parts/previews/index.ts"
import { LateTableFileEditor } from "../../../parts/table-editor/index.ts"
import type { EditorAreaProps } from "./EditorAreaProps.ts"

const ignoreChange = () => {}

export function TableCanva({ text, label, isWriting, onChange, onSave }: EditorAreaProps) {
  // Assistants write tables as markdown, too.
  const path = text.trimStart().startsWith("|") ? "table.md" : "table.csv"
  const preview = choosePreview(path)
  if (!onChange && !isWriting && preview?.reads === "text") {
    return <preview.Rendered path={path} text={text} />
  }
  return (
    <LateTableFileEditor
      path={path}
      text={text}
      labels={{ editor: label }}
      isGenerating={isWriting}
      onChange={onChange ?? ignoreChange}
      onSave={onSave}
    />
  )
}
