/*
 * Shows two previews in the gallery: a wide plan with a style sheet of its own and a hint for the
 * wheel, and a small sign without a hint. Both pass through `cleanSvg` first, as the preview
 * expects.
 */
import { useMemo } from "react"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { cleanSvg } from "./cleanSvg.ts"
import { SivoZoomableSvgPreview } from "./SivoZoomableSvgPreview.tsx"

const plan = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 900 420" font-family="sans-serif" font-size="22">
  <style>.room { fill: #f2f0ec; stroke: #34312d; stroke-width: 3 }</style>
  <rect class="room" x="20" y="20" width="380" height="380" />
  <rect class="room" x="400" y="20" width="480" height="180" />
  <rect class="room" x="400" y="200" width="480" height="200" fill="#ddeee6" />
  <text x="60" y="80">Cold room 1</text>
  <text x="440" y="80">Brine</text>
  <text x="440" y="260">Packing</text>
</svg>`

/**
 * At 48 units high it is not enlarged, and its box is at most 48 + 2 × 24 = 96 pixels high.
 */
const sign = `<svg viewBox="0 0 48 48"><circle cx="24" cy="24" r="22" fill="#135548" /></svg>`

function Drawings() {
  // Cleaned once for each mount, as cleaning needs a `window` and the drawings never change.
  const drawings = useMemo(() => [plan, sign].map(cleanSvg), [])
  return (
    <SivoFlex direction="column" gap={4}>
      <SivoZoomableSvgPreview
        svg={drawings[0]!}
        label="Plan of the dairy"
        zoomHintLabel="Hold Ctrl to zoom"
      />
      <SivoZoomableSvgPreview svg={drawings[1]!} label="Sign" />
    </SivoFlex>
  )
}

export default { title: "SVG previews", examples: { Drawings } } satisfies GallerySection
