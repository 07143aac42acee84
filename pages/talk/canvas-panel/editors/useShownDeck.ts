import { useEffect, useState } from "react"
import type { DeckDraft } from "../../../editors/slides/index.ts"
import { showDeckDraft } from "../drafts/deckDrafts.ts"

/** The deck before stays until the slides of the next one are drawn, as if it had become that one. */
export function useShownDeck(deck: DeckDraft): DeckDraft {
  const [shown, setShown] = useState(deck)
  useEffect(() => showDeckDraft(shown), [shown])
  useEffect(() => {
    if (deck === shown) return undefined
    let isLatest = true
    const replace = async (): Promise<void> => {
      await deck.whenLoaded
      const { session: before } = shown.getState()
      if (before) await deck.getState().session?.drawLike(before)
      if (isLatest) setShown(deck)
    }
    void replace()
    return () => {
      isLatest = false
    }
  }, [deck, shown])
  return shown
}
