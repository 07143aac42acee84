/*
 * Shows a document page in its `compact` width, built from the slots of `documentSurfaceVariants`.
 * The toolbar stands outside the column and so spans the full width, while the column centres and
 * limits what is below it.
 */
import { SivoButton } from "../button/SivoButton.tsx"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoTypographyH1, SivoTypographyP } from "../text/SivoTypography.tsx"
import { documentSurfaceVariants } from "./documentSurfaceVariants.ts"

function Compact() {
  // `width` changes just the column slot. The toolbar has no side padding or border of its own, so
  // they are added where it is used.
  const styles = documentSurfaceVariants({ width: "compact" })
  return (
    <div className="bg-default">
      <div className={styles.toolbar({ className: "border-b border-default px-4" })}>
        <span>Cold rooms</span>
        <SivoButton variant="secondary">Share</SivoButton>
      </div>
      <div className={styles.column()}>
        <div className={styles.content()}>
          <SivoTypographyH1>Cold rooms</SivoTypographyH1>
          <SivoTypographyP>Each has a sensor that reads every five minutes.</SivoTypographyP>
        </div>
      </div>
    </div>
  )
}

export default {
  title: "Document surfaces",
  examples: { Compact: { Example: Compact, frameHeight: 300 } }
} satisfies GallerySection
