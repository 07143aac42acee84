/*
 * Turns a canvas with a workbook folder into the file that the spreadsheet viewer takes, and puts
 * the download menu above it. Saving and comments are switched off with null. The same fallback
 * node serves twice: it is returned when there is no workbook, and handed to the viewer otherwise.
 */
import { type ReactNode, useMemo } from "react"
import { isSpreadsheetCanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { LateSpreadsheetViewer } from "../../editors/workbook/index.ts"
import { useAskedLinkOpener } from "../../talk/message-parts/index.ts"
import { SharedCanvaDownload } from "./SharedCanvaDownload.tsx"

interface SharedWorkbookProps {
  readonly canvas: CanvasRecord
  /** For a workbook that isn't there, or can't be shown. */
  readonly otherWays: ReactNode
}

/** A shared workbook, to look at and to take along. */
export function SharedWorkbook({ canvas, otherWays }: SharedWorkbookProps) {
  const t = useTranslations("Chat.canvas.shared")
  const { openLink, question } = useAskedLinkOpener()
  const { id: canvaId, version: canvaVersion, folder } = canvas
  const name = canvas.title || t("untitled")
  // Memoized so that the viewer gets the same object as long as these four values stay the same; a
  // plain literal would be a new file on each render. A changed title does make a new one.
  const file = useMemo(
    () => (isSpreadsheetCanvasFolder(folder) ? { name, canvaId, canvaVersion, folder } : null),
    [name, canvaId, canvaVersion, folder]
  )
  if (!file) return otherWays
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      <div className="flex shrink-0 justify-end px-2">
        <SharedCanvaDownload canvas={canvas} />
      </div>
      <LateSpreadsheetViewer
        file={file}
        saving={null}
        comments={null}
        showToasts
        onOpenLink={openLink}
        otherWays={otherWays}
      />
      {question}
    </div>
  )
}
