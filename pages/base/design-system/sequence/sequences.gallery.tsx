/*
 * Gallery section with one example: three coloured badges in a sequence. The arrows are written
 * out between the badges, because `SivoSequence` adds none of its own.
 */
import { SivoBadge } from "../badge/SivoBadge.tsx"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoSequence, SivoSequenceArrow } from "./SivoSequence.tsx"

function Steps() {
  return (
    <SivoSequence>
      <SivoBadge color="sky">Milk arrives</SivoBadge>
      <SivoSequenceArrow />
      <SivoBadge color="yellow">Cheese ripens</SivoBadge>
      <SivoSequenceArrow />
      <SivoBadge color="green">The lorry leaves</SivoBadge>
    </SivoSequence>
  )
}

export default { title: "Sequences", examples: { Steps } } satisfies GallerySection
