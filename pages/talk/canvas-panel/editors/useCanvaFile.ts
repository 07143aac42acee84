import type { ReactNode } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { getExportTypes, useExportCanva } from "../../../documents/canvas-export/index.ts"
import { printText } from "../../../parts/printed-text/index.ts"
import { useAskedLinkOpener } from "../../message-parts/index.ts"
import { useOpenInApp, type AppOpening } from "../open-in-app/useOpenInApp.ts"

export interface CanvaFile {
  /** Null while the document is being written. */
  readonly download: {
    readonly format: string
    readonly isRunning: boolean
    readonly begin: () => void
  } | null
  /** Null where no app on the web opens it. */
  readonly opening: AppOpening | null
  /** Asks before it leaves the app. */
  readonly question: ReactNode
}

/** The ways in which a document goes to other programs as a file. */
export function useCanvaFile(canva: CanvasRecord): CanvaFile {
  const { exportCanva, isExporting } = useExportCanva(
    { chatId: canva.chatId, flushPendingSave: async () => ({ status: "unchanged" }) },
    printText
  )
  const { openLink, question } = useAskedLinkOpener()
  const opening = useOpenInApp(canva, openLink)
  const [item] = getExportTypes({ canvaType: canva.type })
  const isWhole = canva.version > 0
  return {
    download:
      isWhole && item
        ? {
            format: item.label,
            isRunning: isExporting,
            begin: () => void exportCanva(canva, item)
          }
        : null,
    opening: isWhole ? opening : null,
    question
  }
}
