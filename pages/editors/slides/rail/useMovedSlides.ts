import { useState } from "react"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import { useDeck } from "../session/DeckSessionContext.ts"
import { applyOptimisticOrder, moveSlideBlock, type OptimisticOrder } from "./slideOrder.ts"

interface MovedSlides {
  readonly slides: readonly SlideState[]
  /** Shows them at their new places while `move` tells the deck. */
  readonly moveSlides: (
    slideIds: readonly string[],
    toSlideNumber: number,
    move: () => Promise<unknown>
  ) => Promise<void>
}

/** The slides in the order in which they were put last, also while the deck still takes that. */
export function useMovedSlides(): MovedSlides {
  const { slides: deckSlides } = useDeck()
  const [optimistic, setOptimistic] = useState<OptimisticOrder | null>(null)
  const slides = applyOptimisticOrder(deckSlides, optimistic)
  return {
    slides,
    async moveSlides(slideIds, toSlideNumber, move) {
      const shownIds = slides.map(({ slideId }) => slideId)
      const orderIds = moveSlideBlock(shownIds, slideIds, toSlideNumber)
      if (orderIds.every((slideId, index) => slideId === shownIds[index])) return
      const order = { baseIds: deckSlides.map(({ slideId }) => slideId), orderIds }
      setOptimistic(order)
      await move()
      // Another move may have begun meanwhile.
      setOptimistic((now) => (now === order ? null : now))
    }
  }
}
