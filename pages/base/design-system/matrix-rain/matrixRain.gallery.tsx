/*
 * Shows the rain with its default look and with a horizontal gradient of three colours; each
 * container is `relative` because the canvas is positioned absolutely within it.
 */
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoMatrixRain } from "./SivoMatrixRain.tsx"

function OneColour() {
  return (
    <div className="relative h-50 overflow-clip rounded-card-md">
      <SivoMatrixRain />
    </div>
  )
}

function Gradient() {
  return (
    <div className="relative h-50 overflow-clip rounded-card-md">
      <SivoMatrixRain
        uniformGradient={["#67ad98", "#fae78b", "#ea7b4e"]}
        gradientOrientation="horizontal"
        density={0.06}
      />
    </div>
  )
}

export default {
  title: "Matrix rain",
  examples: { "One colour": OneColour, Gradient }
} satisfies GallerySection
