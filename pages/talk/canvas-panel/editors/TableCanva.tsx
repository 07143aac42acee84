/*
 * Shows a table that is kept as text, drawn as a preview or in the table editor. The text alone
 * decides between markdown and CSV, and the path made from that goes to the preview, the editor
 * and the copying alike, so they agree on the format. The preview needs a text without onChange
 * that is not being written; otherwise the editor is used. Copying reaches the parent through
 * copiesRef in both cases.
 */
import { useImperativeHandle, useRef, type RefObject } from "react"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  copyWholeTable,
  LateTableFileEditor,
  type TableCopyFormat
} from "../../../editors/table-editor/index.ts"
import { choosePreview } from "../../../parts/previews/index.ts"
import { CanvaBubbleMenu, useCanvaContext, type TableCopies } from "../../open-canvas/index.ts"
import type { EditorAreaProps } from "./EditorAreaProps.ts"
import { ReadTextMenu } from "./ReadTextMenu.tsx"

/**
 * One function for all renders, so the editor gets the same onChange each time where the caller
 * gives none.
 */
const ignoreChange = () => {}

export interface TableCanvaProps extends EditorAreaProps {
  readonly copiesRef: RefObject<TableCopies | null>
}

export function TableCanva({
  canva,
  text,
  label,
  isWriting,
  onChange,
  onSave,
  copiesRef
}: TableCanvaProps) {
  const t = useTranslations("Chat.canvas.panel")
  const { areActionsDisabled } = useCanvaContext()
  const frame = useRef<HTMLDivElement>(null)
  // Assistants write tables as markdown, too.
  const path = text.trimStart().startsWith("|") ? "table.md" : "table.csv"
  // Blanks at the start do not count: a text of a line break and then "| a | b |" gives table.md,
  // while "a,b" gives table.csv.
  const preview = choosePreview(path)
  // Has to stay above the early return, as hooks must run in the same order each time. The copies
  // are made anew with the text, so they do not hand out an older one.
  useImperativeHandle(copiesRef, () => {
    const copy = async (format: TableCopyFormat): Promise<void> => {
      if (!(await copyWholeTable(path, text, format))) toast.error(t("copy_failed"))
    }
    return {
      copyCsv: () => void copy("csv"),
      copyMarkdown: () => void copy("markdown"),
      copyFormatted: () => void copy("formatted")
    }
  }, [path, text, t])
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
