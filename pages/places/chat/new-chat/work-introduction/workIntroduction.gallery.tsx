/*
 * Shows the introduction and its pictures in the gallery, without the controller, its queries or
 * its navigation.
 */
import type { GallerySection } from "../../../../base/design-system/gallery/GallerySection.ts"
import { SivoGrid } from "../../../../base/design-system/index.ts"
import { ImageHero } from "./ImageHero.tsx"
import codePicture from "./pictures/code.svg"
import introPicture from "./pictures/intro.svg"
import workPicture from "./pictures/work.svg"
import { WorkTabIntroduction } from "./WorkTabIntroduction.tsx"

/**
 * Held open with handlers that do nothing, so pressing its buttons never closes it here.
 */
const Introduction = () => <WorkTabIntroduction isOpen onClose={() => {}} onChooseWork={() => {}} />

/**
 * The pictures follow the order of STEPS: intro, work, code.
 */
const Pictures = () => (
  <SivoGrid gap={3} className="max-w-95">
    {[introPicture, workPicture, codePicture].map((picture) => (
      <ImageHero key={picture} src={picture} />
    ))}
  </SivoGrid>
)

export default {
  title: "Introduction of work",
  examples: { Introduction: { Example: Introduction, frameHeight: 480 }, Pictures }
} satisfies GallerySection
