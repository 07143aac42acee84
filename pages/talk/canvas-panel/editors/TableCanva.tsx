import { useRef } from "react"
import { LateTableFileEditor } from "../../../editors/table-editor/index.ts"
import { choosePreview } from "../../../parts/previews/index.ts"
import { CanvaBubbleMenu, useCanvaContext } from "../../open-canvas/index.ts"
import type { EditorAreaProps } from "./EditorAreaProps.ts"
import { ReadTextMenu } from "./ReadTextMenu.tsx"

const ignoreChange = () => {}

export function TableCanva({ canva, text, label, isWriting, onChange, onSave }: EditorAreaProps) {
  const { areActionsDisabled } = useCanvaContext()
  const frame = useRef<HTMLDivElement>(null)
  // Assistants write tables as markdown, too.
  const path = text.trimStart().startsWith("|") ? "table.md" : "table.csv"
  const preview = choosePreview(path)
  if (!onChange && !isWriting && preview?.reads === "text") {
    return (
      <>
        <div ref={frame} className="contents">
          <preview.Rendered path={path} text={text} />
        </div>
        {!areActionsDisabled && <ReadTextMenu canva={canva} frame={frame} textSelector="table" />}
      </>
    )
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
