import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { useCopied } from "../../../base/design-system/index.ts"
import {
  getExportTypes,
  useExportCanva,
  type ExportItem
} from "../../../documents/canvas-export/index.ts"
import type { DeckDraft } from "../../../editors/slides/index.ts"
import { printText } from "../../../parts/printed-text/index.ts"

export interface CanvaFile {
  /** Other programs open the first of them. None while the document is being written. */
  readonly files: readonly ExportItem[]
  readonly isExporting: boolean
  readonly hasBeenExported: boolean
  readonly download: (item: ExportItem) => Promise<void>
}

/** A document as a file for other programs. */
export function useCanvaFile(canva: CanvasRecord, deck: DeckDraft | null = null): CanvaFile {
  const [hasBeenExported, setExported] = useCopied()
  const target = { chatId: canva.chatId, readDeck: deck?.readFile }
  const { exportCanva, isExporting } = useExportCanva(target, printText)
  return {
    files: canva.version > 0 ? getExportTypes({ canvaType: canva.type }) : [],
    isExporting,
    hasBeenExported,
    download: async (item) => setExported(await exportCanva(canva, item))
  }
}
