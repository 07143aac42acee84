import type { ReactNode } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { useCopied } from "../../../base/design-system/index.ts"
import {
  getExportTypes,
  useExportCanva,
  type ExportItem
} from "../../../documents/canvas-export/index.ts"
import type { DeckDraft } from "../../../editors/slides/index.ts"
import { printText } from "../../../parts/printed-text/index.ts"
import { useAskedLinkOpener } from "../../message-parts/index.ts"
import { useOpenInApp, type AppOpening } from "../open-in-app/useOpenInApp.ts"

export interface CanvaFile {
  /** Other programs open the first of them. None while the document is being written. */
  readonly files: readonly ExportItem[]
  readonly isExporting: boolean
  readonly hasBeenExported: boolean
  readonly download: (item: ExportItem) => Promise<void>
  /** Null where no app on the web opens it. */
  readonly opening: AppOpening | null
  /** Asks before it leaves the app. */
  readonly question: ReactNode
}

/** The ways in which a document goes to other programs as a file. */
export function useCanvaFile(canva: CanvasRecord, deck: DeckDraft | null = null): CanvaFile {
  const readDeck = deck?.readFile
  const [hasBeenExported, setExported] = useCopied()
  const { exportCanva, isExporting } = useExportCanva({ chatId: canva.chatId, readDeck }, printText)
  const { openLink, question } = useAskedLinkOpener()
  const opening = useOpenInApp(canva, openLink, readDeck)
  const isWhole = canva.version > 0
  return {
    files: isWhole ? getExportTypes({ canvaType: canva.type }) : [],
    isExporting,
    hasBeenExported,
    download: async (item) => setExported(await exportCanva(canva, item)),
    opening: isWhole ? opening : null,
    question
  }
}
