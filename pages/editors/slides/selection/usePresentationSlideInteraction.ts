import { useSyncExternalStore } from "react"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import type { SlideInteraction, SlideInteractionState } from "./SlideInteraction.ts"

/** What is selected on the slide, and the way to change it. */
export function usePresentationSlideInteraction(): SlideInteractionState & {
  readonly interaction: SlideInteraction
} {
  const { interaction } = useOpenDeck().session
  return { ...useSyncExternalStore(interaction.subscribe, interaction.getSnapshot), interaction }
}
