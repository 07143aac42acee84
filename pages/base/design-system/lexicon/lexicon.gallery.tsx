/*
 * Shows the glyphs in the gallery, one row for each size, with a single glyph in its default look
 * at the end.
 */
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { SivoLexicon, type SivoLexiconGlyph } from "./SivoLexicon.tsx"

/**
 * The type rejects a name that `SivoLexicon` lacks, but a glyph added there has to be added here
 * by hand.
 */
const glyphs: readonly SivoLexiconGlyph[] = [
  "workflows",
  "skills",
  "knowledge",
  "connectors",
  "libraries",
  "projects",
  "plugins"
]

/**
 * The sizes 4, 5 and 6 draw icons of 16, 20 and 24 pixels.
 */
function Glyphs() {
  return (
    <SivoFlex direction="column" gap={3}>
      {[4, 5, 6].map((size) => (
        <SivoFlex key={size} gap={3}>
          {glyphs.map((glyph) => (
            <SivoLexicon key={glyph} glyph={glyph} variant="grey" iconSize={size} />
          ))}
        </SivoFlex>
      ))}
      <SivoLexicon glyph="projects" />
    </SivoFlex>
  )
}

export default { title: "Lexicon", examples: { Glyphs } } satisfies GallerySection
