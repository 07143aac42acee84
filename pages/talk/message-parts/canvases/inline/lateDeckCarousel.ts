import { createLateComponent } from "../../../../base/design-system/index.ts"
import type { DeckCarouselProps } from "./DeckCarousel.tsx"

/** Few chats have presentations. */
export const DeckCarousel = createLateComponent<DeckCarouselProps>(
  async () => (await import("./DeckCarousel.tsx")).DeckCarousel
)
