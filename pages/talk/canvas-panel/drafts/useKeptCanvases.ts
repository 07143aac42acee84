/*
 * Goes through three stores of kept work once a chat's versions are loaded: texts, decks and
 * workbook edits. Each kept place is matched to the newest version of its document, and the draft
 * opened for that version takes up what was kept. Decks are also held open until they have loaded,
 * and workbook edits are written through a document on top of the text draft.
 */
import { useEffect, useEffectEvent } from "react"
import { isSpreadsheetCanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { captureException } from "../../../base/telemetry/index.ts"
import type { DeckDraft } from "../../../editors/slides/index.ts"
import { saveLeftEdits } from "../../../editors/workbook/index.ts"
import { findNewest } from "./canvaDrafts.ts"
import { showDeckDraft } from "./deckDrafts.ts"
import { findKeptPlaces, type DraftPlace } from "./keptCanvases.ts"
import { useOwnDrafts } from "./useOwnDrafts.ts"

/**
 * Saves what the last run of the app could not, as soon as the chat is open again: its next message may
 * speak of it.
 */
export function useKeptCanvases(
  chatId: string | null,
  versions: readonly CanvasRecord[] | undefined
): void {
  const { texts, decks, workbookEdits, open, openDeck, openWorkbook } = useOwnDrafts()
  const openKept = useEffectEvent(async (places: Promise<readonly DraftPlace[]>) => {
    for (const place of await places) {
      // The newest version may be a correction; its draft has the same place, so it finds the kept
      // entry. A place that matches no version is passed over.
      const canva = findNewest(versions ?? [], place)
      if (canva) open(canva)
    }
  })
  const openKeptDecks = useEffectEvent(async (places: Promise<readonly DraftPlace[]>) => {
    for (const place of await places) {
      const canva = findNewest(versions ?? [], place)
      // It ends once the service has it, unless somebody looks at it.
      if (canva) void saveDeck(openDeck(canva, true))
    }
  })
  const writeKeptEdits = useEffectEvent(async (places: Promise<readonly DraftPlace[]>) => {
    for (const place of await places) {
      const canva = findNewest(versions ?? [], place)
      if (!canva || !isSpreadsheetCanvasFolder(canva.folder)) continue
      const { title, id: canvaId, version: canvaVersion, folder } = canva
      // The place as JSON is also the key under which the edits were kept.
      const document = openWorkbook(JSON.stringify(place), open(canva))
      await saveLeftEdits({ name: title ?? "", canvaId, canvaVersion, folder }, document)
    }
  })
  // A boolean, not the list itself, so that versions added later don't start all this again.
  const isLoaded = versions !== undefined
  useEffect(() => {
    if (chatId === null || !isLoaded) return
    // The three run side by side, and each reports its own failure without stopping the others.
    openKept(findKeptPlaces(texts, chatId)).catch(captureException)
    openKeptDecks(findKeptPlaces(decks, chatId)).catch(captureException)
    writeKeptEdits(findKeptPlaces(workbookEdits, chatId)).catch(captureException)
  }, [texts, decks, workbookEdits, chatId, isLoaded])
}

async function saveDeck(deck: DeckDraft): Promise<void> {
  const leave = showDeckDraft(deck)
  await deck.whenLoaded
  leave()
}
