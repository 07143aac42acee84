import { useSyncExternalStore } from "react"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import type { PresentationTextEditing, TextEditingState } from "./PresentationTextEditing.ts"

/** The text that is open in the deck, and the way to change it. */
export function usePresentationTextEditing(): TextEditingState & {
  readonly editing: PresentationTextEditing
} {
  const { texts: editing } = useOpenDeck().session
  return { ...useSyncExternalStore(editing.subscribe, editing.getSnapshot), editing }
}
