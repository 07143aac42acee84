/*
 * Joins the export hook to the download menu for one shared canvas. The menu offers the file types
 * that suit the canvas type, a pick starts the export, and the menu is disabled while that runs.
 */
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import {
  type ExportTarget,
  getExportTypes,
  useExportCanva
} from "../../documents/canvas-export/index.ts"
import { CanvaDownloadMenu } from "../../documents/canvas-frame/index.ts"
import { printText } from "../../parts/printed-text/index.ts"

interface SharedCanvaDownloadProps extends Pick<ExportTarget, "readDeck"> {
  readonly canvas: CanvasRecord
}

/** Takes a shared document along as a file. */
export function SharedCanvaDownload({ canvas, ...target }: SharedCanvaDownloadProps) {
  // The remaining props, such as readDeck, join the chat id in the export target.
  const { isExporting, exportCanva } = useExportCanva(
    { chatId: canvas.chatId, ...target },
    printText
  )
  return (
    <CanvaDownloadMenu
      files={getExportTypes({ canvaType: canvas.type })}
      isDisabled={isExporting}
      hasSucceeded={false}
      onDownload={(item) => void exportCanva(canvas, item)}
    />
  )
}
