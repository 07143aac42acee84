import { useEffect, useSyncExternalStore } from "react"
import { useOpenDeck } from "../session/DeckSessionContext.ts"

/** How a slide looks. The last drawing stays until there is a new one; null before the first. */
export function useSlideDrawing(slideId: string): string | null {
  const { session, deck } = useOpenDeck()
  const drawing = useSyncExternalStore(deck.subscribe, () => deck.drawingOf(slideId))
  useEffect(() => {
    // A worker that has ended says so by itself.
    if (!drawing?.isCurrent) session.drawSlides([slideId]).catch(() => {})
  }, [drawing, session, slideId])
  return drawing?.svg ?? null
}
