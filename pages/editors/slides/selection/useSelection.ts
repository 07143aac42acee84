import { useSyncExternalStore } from "react"
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import { useDeck, useOpenDeck } from "../session/DeckSessionContext.ts"
import type { TablePart } from "../tables/tableGrid.ts"

interface Selection {
  /** The one that is shown. */
  readonly slide: SlideState | undefined
  /** In drawing order. */
  readonly elements: readonly ElementState[]
  /** Of the only table among them. Null for all of it. */
  readonly tablePart: TablePart | null
}

/** What is selected. Whoever shows it isn't drawn again for each move of a drag. */
export function useSelection(): Selection {
  const { interaction } = useOpenDeck().session
  const { slides } = useDeck()
  const slideId = useSyncExternalStore(
    interaction.subscribe,
    () => interaction.getSnapshot().slideId
  )
  const selectedIds = useSyncExternalStore(
    interaction.subscribe,
    () => interaction.getSnapshot().selectedIds
  )
  const tablePart = useSyncExternalStore(
    interaction.subscribe,
    () => interaction.getSnapshot().tablePart
  )
  const slide = slides.find((one) => one.slideId === slideId)
  const elements = slide?.elements.filter(({ elementId }) => selectedIds.includes(elementId)) ?? []
  return { slide, elements, tablePart }
}
