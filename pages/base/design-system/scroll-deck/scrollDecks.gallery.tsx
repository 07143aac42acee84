/*
 * Shows a deck whose six cards are wider together than the deck may be, so that it scrolls. The
 * names serve as keys and must differ. The one-pixel padding leaves room for the rings, which
 * scrolling would otherwise clip.
 */
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoTypographyP } from "../text/SivoTypography.tsx"
import { ScrollDeck, ScrollDeckItem } from "./ScrollDeck.tsx"

const cheeses = ["Fjellost", "Brunost", "Gamalost", "Pultost", "Nøkkelost", "Geitost"]

function Cheeses() {
  return (
    <ScrollDeck aria-label="Cheeses" className="max-w-120 scroll-px-px p-px">
      {cheeses.map((name) => (
        <ScrollDeckItem
          key={name}
          className="h-28 w-40 rounded-card-md bg-card p-3 ring-1 ring-default"
        >
          <SivoTypographyP weight="medium">{name}</SivoTypographyP>
        </ScrollDeckItem>
      ))}
    </ScrollDeck>
  )
}

export default { title: "Scroll decks", examples: { Cheeses } } satisfies GallerySection
