/*
 * Shows the task loaders in the gallery: all variants side by side in two sizes, and one loader
 * that is switched from variant to variant to show the fade.
 */
import { useState } from "react"
import { SivoButton } from "../button/SivoButton.tsx"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { SivoTaskLoader } from "./SivoTaskLoader.tsx"
import { TASK_LOADER_ANIMATIONS, type TaskLoaderVariant } from "./taskLoaderAnimations.ts"

/**
 * Taken from the animations themselves, so a new variant turns up here unasked. `Object.keys`
 * gives plain strings, hence the cast.
 */
const variants = Object.keys(TASK_LOADER_ANIMATIONS) as TaskLoaderVariant[]

function Variants() {
  return (
    <SivoFlex gap={6} wrap="wrap">
      {variants.map((variant) => (
        <SivoFlex key={variant} alignItems="center" gap={2}>
          <SivoTaskLoader variant={variant} />
          <SivoTaskLoader variant={variant} iconSize={32} />
          {variant}
        </SivoFlex>
      ))}
    </SivoFlex>
  )
}

/** One fades into the next. */
function Change() {
  // Only ever counts up; the remainder brings it back into the list. With six variants, 6 shows
  // the first again.
  const [index, setIndex] = useState(0)
  return (
    <SivoFlex alignItems="center" gap={4}>
      <SivoTaskLoader variant={variants[index % variants.length]!} iconSize={32} />
      <SivoButton variant="secondary" onClick={() => setIndex(index + 1)}>
        Next task
      </SivoButton>
    </SivoFlex>
  )
}

export default { title: "Task loaders", examples: { Variants, Change } } satisfies GallerySection
