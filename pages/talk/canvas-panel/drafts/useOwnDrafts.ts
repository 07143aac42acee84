import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { VISIBILITIES } from "#shared/records/chat/index.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import type { DeckDraft, KeptDeck } from "../../../editors/slides/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import type { Entries } from "../../../service/kept/index.ts"
import type { KeptTexts, TextDraft } from "../../../service/text-drafts/index.ts"
import { useTalkHost } from "../../host/index.ts"
import { getCanvaDraft } from "./canvaDrafts.ts"
import { getDeckDraft, keptDecks } from "./deckDrafts.ts"
import { keptCanvases } from "./keptCanvases.ts"
import { useCanvaSaves } from "./useCanvaSaves.ts"

export interface OwnDrafts {
  readonly texts: KeptTexts
  readonly decks: Entries<KeptDeck>
  readonly open: (canva: CanvasRecord) => TextDraft
  readonly openDeck: (canva: CanvasRecord, canEdit: boolean) => DeckDraft
}

/** What the signed-in person has typed into documents. */
export function useOwnDrafts(): OwnDrafts {
  const { session } = useAuthenticatedSession()
  const texts = keptCanvases(session)
  const decks = keptDecks(session)
  const saves = useCanvaSaves()
  const { conversation } = useTalkHost()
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
  return { texts, decks, open, openDeck }
}
