/*
 * Shows a card in place of a presentation or spreadsheet, with a title that follows from the state
 * and buttons to download or to try again. A workbook that lies in the canvas folder is decoded
 * and saved right here; otherwise the download goes to the file URL of the share.
 */
import { SPREADSHEET_WORKBOOK_MEDIA_TYPE } from "#shared/records/canvas/canvasFileNames.ts"
import { getCanvasShareFileUrl } from "#shared/records/canvas/canvasFilePaths.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import {
  IconPresentation,
  IconTable,
  SivoEmptyStateCard,
  SivoEmptyStateCardAction
} from "../../base/design-system/index.ts"
import { downloadBlobFile, downloadUrlFile } from "../../base/downloads/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import {
  decodeWorkbookBase64BlobBytes,
  getSpreadsheetWorkbookBase64
} from "../../documents/canvas-records/index.ts"
import type { SharedCanvasFileState } from "./getSharedCanvasFileState.ts"

export interface SharedCanvaFileProps {
  readonly shareId: string
  readonly canvas: CanvasRecord
  readonly state: SharedCanvasFileState
  /** Asks for the file again. */
  readonly onRetry?: (() => void) | undefined
}

/** Gives the file of a document that can't be shown here. */
export function SharedCanvaFile({ shareId, canvas, state, onRetry }: SharedCanvaFileProps) {
  const t = useTranslations("Chat.canvas.shared")
  const isDeck = canvas.type === "presentation"
  // An empty title falls back to the translated one too, hence || and not ??. The title "Budget"
  // gives "Budget.pptx" for a presentation and "Budget.xlsx" for any other type.
  const filename = `${canvas.title || t("untitled")}.${isDeck ? "pptx" : "xlsx"}`
  const base64 = getSpreadsheetWorkbookBase64(canvas.folder)

  function download(): void {
    if (base64 === undefined) {
      downloadUrlFile({ href: getCanvasShareFileUrl(shareId), filename })
      return
    }
    const bytes = decodeWorkbookBase64BlobBytes(base64)
    const blob = new Blob([bytes], { type: SPREADSHEET_WORKBOOK_MEDIA_TYPE })
    downloadBlobFile({ blob, filename })
  }

  // "ready" can speak of a spreadsheet, because SharedFile shows a deck that is ready as slides
  // and not as this card.
  const titles = {
    ready: "spreadsheet",
    too_large: "too_large",
    error: "file_error",
    loading: "file_loading"
  } as const
  // A workbook in the folder can be downloaded in any state. Without one, only a presentation that
  // is too large gets the button; a deck that failed or is still loading doesn't.
  const canDownload = base64 !== undefined || (isDeck && state === "too_large")
  return (
    <SivoEmptyStateCard
      className="m-auto"
      icon={isDeck ? IconPresentation : IconTable}
      title={t(titles[state])}
      description={
        canDownload ? t("file_description") : state === "error" && t("file_error_description")
      }
    >
      {canDownload && (
        <SivoEmptyStateCardAction onClick={download}>{t("download")}</SivoEmptyStateCardAction>
      )}
      {state === "error" && onRetry && (
        <SivoEmptyStateCardAction onClick={onRetry}>{t("try_again")}</SivoEmptyStateCardAction>
      )}
    </SivoEmptyStateCard>
  )
}
