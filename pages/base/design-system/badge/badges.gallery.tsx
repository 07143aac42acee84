/*
 * Shows badges in the gallery: one example with each colour that the variants define, and one with
 * each part that can stand before the text.
 */
import type { GallerySection } from "../gallery/GallerySection.ts"
import { IconCheck } from "../icons/marks.tsx"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { badgeVariants } from "./badgeVariants.ts"
import { SivoBadge, SivoBadgeDot, SivoBadgeIcon, SivoBadgeSpinner } from "./SivoBadge.tsx"

function Colours() {
  // Read from the variants, so the example follows them without a second list. The cast merely
  // lets the plain string keys pass as the color prop; "teal" is then labelled "Teal".
  const colors = Object.keys(badgeVariants.variants["color"] ?? {}) as "neutral"[]
  return (
    <SivoFlex gap={1.5} wrap="wrap">
      {colors.map((color) => (
        <SivoBadge key={color} color={color}>
          {color[0]?.toUpperCase() + color.slice(1)}
        </SivoBadge>
      ))}
    </SivoFlex>
  )
}

function Parts() {
  return (
    <SivoFlex gap={1.5}>
      <SivoBadge color="green">
        <SivoBadgeIcon icon={IconCheck} />
        Ready
      </SivoBadge>
      <SivoBadge color="blue">
        <SivoBadgeSpinner />
        Ripening
      </SivoBadge>
      <SivoBadge color="red">
        <SivoBadgeDot />
        Held back
      </SivoBadge>
    </SivoFlex>
  )
}

export default { title: "Badges", examples: { Colours, Parts } } satisfies GallerySection
