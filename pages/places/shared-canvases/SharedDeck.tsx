import { useEffect } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { PRESENTATION_DECK_LIMITS } from "#shared/records/canvas/deckLimits.ts"
import { getExportTypes, useExportCanva } from "../../documents/canvas-export/index.ts"
import { CanvaDownloadMenu } from "../../documents/canvas-frame/index.ts"
import {
  decodeWorkbookBase64BlobBytes,
  getPresentationPptxBase64
} from "../../documents/canvas-records/index.ts"
import { DeckDraft, LatePresentationEditor } from "../../editors/slides/index.ts"
import { printText } from "../../parts/printed-text/index.ts"
import { Drafts } from "../../service/text-drafts/index.ts"

const decks = new Drafts<DeckDraft>()

interface SharedDeckProps {
  readonly shareId: string
  /** With its deck. */
  readonly canvas: CanvasRecord
}

/** The slides of a shared deck, to look at, to present and to take along. */
export function SharedDeck({ shareId, canvas }: SharedDeckProps) {
  const name = JSON.stringify([shareId, canvas.contentUpdatedAt])
  const deck = decks.open(name, () => openSharedDeck(canvas))
  useEffect(() => decks.show(deck), [deck])
  const { isExporting, exportCanva } = useExportCanva(
    {
      chatId: canvas.chatId,
      flushPendingSave: async () => ({ status: "unchanged" }),
      readDeck: deck.readFile
    },
    printText
  )
  return (
    <div className="relative flex min-h-0 flex-1 flex-col">
      <div className="absolute end-1 top-1 z-10">
        <CanvaDownloadMenu
          files={getExportTypes({ canvaType: canvas.type })}
          isDisabled={isExporting}
          hasSucceeded={false}
          onDownload={(item) => void exportCanva(canvas, item)}
        />
      </div>
      <LatePresentationEditor draft={deck} />
    </div>
  )
}

function openSharedDeck({ folder, contentUpdatedAt: updatedAt }: CanvasRecord): DeckDraft {
  const read = async () => ({
    pptx: new Blob([decodeWorkbookBase64BlobBytes(getPresentationPptxBase64(folder) ?? "")]),
    maxPptxBytes: PRESENTATION_DECK_LIMITS.maxReadOnlyPptxBytes,
    version: { versionId: "shared", updatedAt }
  })
  return new DeckDraft({ read, isConflict: () => false })
}
