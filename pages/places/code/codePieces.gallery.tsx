/*
 * Shows small pieces of the code pages as gallery examples: the connection indicator while
 * offline, art tiles in two sizes, and the key sequence with its effect.
 */
import { useEffect } from "react"
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { SivoFlex } from "../../base/design-system/index.ts"
import { ArtLightTile, PageCodeContainer } from "../../coding/pieces/index.ts"
import { setCodeConnectionStatus, CodeConnectionIndicator } from "../../coding/session/index.ts"
import { KonamiMatrixEasterEgg } from "./easter-egg/KonamiMatrixEasterEgg.tsx"

function Offline() {
  // The status is set outside this component, so it has to be put back on leaving, or whatever
  // else reads it would go on showing offline.
  useEffect(() => {
    setCodeConnectionStatus("offline")
    return () => setCodeConnectionStatus("online")
  }, [])
  return (
    <PageCodeContainer>
      <CodeConnectionIndicator />
    </PageCodeContainer>
  )
}

/**
 * Encoding is needed because the colours contain "#", which would otherwise begin a fragment and
 * cut the picture off.
 */
const art = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24"><circle cx="9" cy="9" r="6" fill="#1b5e4b"/><path d="M9 21 21 9v12z" fill="#f6dc7c"/></svg>'
)}`

function Art() {
  return (
    <SivoFlex gap={3}>
      <ArtLightTile art={art} size={24} className="size-10" />
      <ArtLightTile art={art} size={48} className="size-18" />
    </SivoFlex>
  )
}

/** Press up, up, down, down, left, right, left, right, B, A. */
function EasterEgg() {
  return (
    <div className="konami-matrix-easter-egg__content p-6 text-ui-md">
      Up, up, down, down, left, right, left, right, B, A
      <KonamiMatrixEasterEgg />
    </div>
  )
}

/**
 * The last example takes the longer form in order to name its frame height.
 */
export default {
  title: "Pieces of the code pages",
  examples: { Offline, Art, "Easter egg": { Example: EasterEgg, frameHeight: 240 } }
} satisfies GallerySection
