/*
 * Opens the deck of a canvas as a draft and gives it to the presentation editor, with the download
 * menu laid over the corner. Drafts are looked up by name in one store for the whole module. The
 * download reads its file from the same draft that the editor shows.
 */
import { useEffect } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { PRESENTATION_DECK_LIMITS } from "#shared/records/canvas/deckLimits.ts"
import {
  decodeWorkbookBase64BlobBytes,
  getPresentationPptxBase64
} from "../../documents/canvas-records/index.ts"
import { DeckDraft, LatePresentationEditor } from "../../editors/slides/index.ts"
import { Drafts } from "../../service/text-drafts/index.ts"
import { SharedCanvaDownload } from "./SharedCanvaDownload.tsx"

const decks = new Drafts<DeckDraft>()

interface SharedDeckProps {
  readonly shareId: string
  /** With its deck. */
  readonly canvas: CanvasRecord
}

/** The slides of a shared deck, to look at, to present and to take along. */
export function SharedDeck({ shareId, canvas }: SharedDeckProps) {
  // The time is part of the name so that changed content isn't looked up under the old draft. JSON
  // keeps the two parts clearly apart.
  const name = JSON.stringify([shareId, canvas.contentUpdatedAt])
  const deck = decks.open(name, () => openSharedDeck(canvas))
  // What show returns is the effect's cleanup, which React runs when the deck changes or the
  // component unmounts.
  useEffect(() => decks.show(deck), [deck])
  return (
    <div className="relative flex min-h-0 flex-1 flex-col">
      <div className="absolute end-1 top-1 z-10">
        <SharedCanvaDownload canvas={canvas} readDeck={deck.readFile} />
      </div>
      <LatePresentationEditor draft={deck} />
    </div>
  )
}

function openSharedDeck({ folder, contentUpdatedAt: updatedAt }: CanvasRecord): DeckDraft {
  // The base64 text is decoded when the draft calls read, not when it is created. The version id
  // is fixed, so updatedAt is what tells versions apart.
  const read = async () => ({
    pptx: new Blob([decodeWorkbookBase64BlobBytes(getPresentationPptxBase64(folder) ?? "")]),
    maxPptxBytes: PRESENTATION_DECK_LIMITS.maxReadOnlyPptxBytes,
    version: { versionId: "shared", updatedAt }
  })
  return new DeckDraft({ read, isConflict: () => false })
}
