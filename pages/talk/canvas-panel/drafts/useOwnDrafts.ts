/*
 * Ties the signed-in person's stores and the current conversation to the functions that open text,
 * deck and workbook drafts. Callers get both: the stores to look up what was kept, and the openers
 * to work on it. Whether anything may be kept is decided in the openers, at each call.
 */
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { VISIBILITIES } from "#shared/records/chat/index.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import type { DeckDraft, KeptDeck } from "../../../editors/slides/index.ts"
import type { UnsavedEdits, WorkbookDocument } from "../../../editors/workbook/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import type { Entries } from "../../../service/kept/index.ts"
import type { KeptTexts, TextDraft } from "../../../service/text-drafts/index.ts"
import { useTalkHost } from "../../host/index.ts"
import { getCanvaDraft } from "./canvaDrafts.ts"
import { getDeckDraft, keptDecks } from "./deckDrafts.ts"
import { keptCanvases, keptWorkbookEdits } from "./keptCanvases.ts"
import { useCanvaSaves } from "./useCanvaSaves.ts"
import { createWorkbookDocument } from "./workbookDocuments.ts"

export interface OwnDrafts {
  /**
   * The stores are handed out for a temporary chat too; only the openers swap them for null.
   */
  readonly texts: KeptTexts
  readonly decks: Entries<KeptDeck>
  readonly workbookEdits: Entries<UnsavedEdits>
  readonly open: (canva: CanvasRecord) => TextDraft
  /**
   * Without `canEdit` the deck opens under a name of its own, with nothing to store or keep it. A
   * record of version 0 gives the deck being built, whatever `canEdit` says.
   */
  readonly openDeck: (canva: CanvasRecord, canEdit: boolean) => DeckDraft
  /** `place` is that of the draft, as JSON. */
  readonly openWorkbook: (place: string, draft: TextDraft) => WorkbookDocument
}

/** What the signed-in person has typed into documents. */
export function useOwnDrafts(): OwnDrafts {
  const { session } = useAuthenticatedSession()
  const texts = keptCanvases(session)
  const decks = keptDecks(session)
  const workbookEdits = keptWorkbookEdits(session)
  const saves = useCanvaSaves()
  const { conversation } = useTalkHost()
  // The first message decides for the whole conversation; one without messages counts as not
  // temporary.
  const isTemporary = () => conversation.messages[0]?.visibility === VISIBILITIES.INCOGNITO
  const open = useSivoStableCallback((canva: CanvasRecord) =>
    getCanvaDraft(canva, {
      saves,
      texts: isTemporary() ? null : texts
    })
  )
  const openDeck = useSivoStableCallback((canva: CanvasRecord, canEdit: boolean) =>
    getDeckDraft(canva, canEdit, { saves, decks: isTemporary() ? null : decks })
  )
  // Texts and edits go to null together, so a temporary workbook leaves neither behind.
  const openWorkbook = useSivoStableCallback((place: string, draft: TextDraft) =>
    createWorkbookDocument(
      place,
      draft,
      isTemporary() ? { texts: null, edits: null } : { texts, edits: workbookEdits }
    )
  )
  return { texts, decks, workbookEdits, open, openDeck, openWorkbook }
}
