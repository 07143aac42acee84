import { createContext, useContext, useSyncExternalStore } from "react"
import type { DeckSession } from "./DeckSession.ts"
import type { DeckSnapshot, DeckStore } from "./DeckStore.ts"

export interface OpenDeck {
  readonly session: DeckSession
  readonly deck: DeckStore
  /** False where nothing can be changed. */
  readonly canEdit: boolean
}

export const OpenDeckContext = createContext<OpenDeck | null>(null)

export function useOpenDeck(): OpenDeck {
  const open = useContext(OpenDeckContext)
  if (!open) throw new Error("What shows a deck's slides stands in its editor")
  return open
}

export function useDeck(): DeckSnapshot {
  const { deck } = useOpenDeck()
  return useSyncExternalStore(deck.subscribe, deck.getSnapshot)
}
