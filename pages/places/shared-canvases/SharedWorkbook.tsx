import { type ReactNode, useMemo } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { getExportTypes, useExportCanva } from "../../documents/canvas-export/index.ts"
import { CanvaDownloadMenu } from "../../documents/canvas-frame/index.ts"
import { getSpreadsheetWorkbookBase64 } from "../../documents/canvas-records/index.ts"
import { LateSpreadsheetViewer } from "../../editors/workbook/index.ts"
import { printText } from "../../parts/printed-text/index.ts"

interface SharedWorkbookProps {
  readonly canvas: CanvasRecord
  /** For a workbook that isn't there, or can't be shown. */
  readonly otherWays: ReactNode
}

/** A shared workbook, to look at and to take along. */
export function SharedWorkbook({ canvas, otherWays }: SharedWorkbookProps) {
  const t = useTranslations("Chat.canvas.shared")
  const { isExporting, exportCanva } = useExportCanva(
    { chatId: canvas.chatId, flushPendingSave: async () => ({ status: "unchanged" }) },
    printText
  )
  const contentBase64 = getSpreadsheetWorkbookBase64(canvas.folder)
  const name = canvas.title || t("untitled")
  const file = useMemo(
    () => (contentBase64 === undefined ? null : { name, contentBase64 }),
    [contentBase64, name]
  )
  if (!file) return otherWays
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      <div className="flex shrink-0 justify-end px-2">
        <CanvaDownloadMenu
          files={getExportTypes({ canvaType: canvas.type })}
          isDisabled={isExporting}
          hasSucceeded={false}
          onDownload={(item) => void exportCanva(canvas, item)}
        />
      </div>
      <LateSpreadsheetViewer file={file} otherWays={otherWays} />
    </div>
  )
}
