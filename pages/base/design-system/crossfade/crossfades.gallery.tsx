/*
 * Two gallery examples, each with a button that puts another phrase into a per-word crossfade. One
 * goes through greetings in both reading directions, the other flips a label that stands in a row
 * beside an icon.
 */
import { useState } from "react"
import { SivoButton } from "../button/SivoButton.tsx"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { IconFolder } from "../icons/files.tsx"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { SivoTypographyH2 } from "../text/SivoTypography.tsx"
import { SivoPerWordCrossfade } from "./SivoPerWordCrossfade.tsx"
import { SivoPerWordCrossfadeGroup } from "./SivoPerWordCrossfadeGroup.tsx"

const greetings = ["Good morning, Marit", "What shall we look into today?", "صباح الخير"]

function Greetings() {
  const [count, setCount] = useState(0)
  // The count only grows, and the remainder leads back to the start: the third click gives 3 % 3 =
  // 0.
  const greeting = greetings[count % greetings.length]!
  return (
    <SivoFlex direction="column" gap={3} alignItems="start">
      <SivoTypographyH2>
        <SivoPerWordCrossfade phraseKey={greeting}>{greeting}</SivoPerWordCrossfade>
      </SivoTypographyH2>
      <SivoButton variant="secondary" onClick={() => setCount(count + 1)}>
        Next greeting
      </SivoButton>
    </SivoFlex>
  )
}

function WithIcon() {
  // The phrase key is made from this flag, so key and label change in the same render. The icon
  // counts as a unit of its own within the group: "Cold rooms" makes three units, "Routes of the
  // lorries" five.
  const [isFirst, setIsFirst] = useState(true)
  return (
    <SivoButton variant="ghost" onClick={() => setIsFirst(!isFirst)}>
      <SivoPerWordCrossfade phraseKey={String(isFirst)}>
        <SivoPerWordCrossfadeGroup>
          <span className="flex items-center gap-1.5">
            <IconFolder size={16} aria-hidden />
            {isFirst ? "Cold rooms" : "Routes of the lorries"}
          </span>
        </SivoPerWordCrossfadeGroup>
      </SivoPerWordCrossfade>
    </SivoButton>
  )
}

export default {
  title: "Crossfades",
  examples: { Greetings, "With an icon": WithIcon }
} satisfies GallerySection
