import { choosePreview } from "../../../parts/previews/index.ts"
import { LateTableFileEditor } from "../../../parts/table-editor/index.ts"
import { CanvaBubbleMenu, useCanvaContext } from "../../canvases/index.ts"
import type { EditorAreaProps } from "./EditorAreaProps.ts"

const ignoreChange = () => {}

export function TableCanva({ canva, text, label, isWriting, onChange, onSave }: EditorAreaProps) {
  const { areActionsDisabled } = useCanvaContext()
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
      renderSelectionMenu={(rows) =>
        !areActionsDisabled && (
          <CanvaBubbleMenu
            canva={canva}
            anchor={rows}
            readPlainContent={() => rows?.readText() ?? ""}
            onResetSelection={() => rows?.reset()}
          />
        )
      }
    />
  )
}
