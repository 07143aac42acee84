import { useSyncExternalStore } from "react"
import { useOpenDeck } from "../session/DeckSessionContext.ts"

/** The element whose text is open. Whoever only needs that isn't drawn again for each letter. */
export function useOpenTextId(): string | null {
  const { texts } = useOpenDeck().session
  return useSyncExternalStore(
    texts.subscribe,
    () => texts.session?.paragraph.target.elementId ?? null
  )
}
