/*
 * Shows a drawing in a line of text.
 */
import type { GallerySection } from "../gallery/GallerySection.ts"
import { InlineSvg } from "./InlineSvg.tsx"

/**
 * It has no xmlns, which an SVG needs to be shown as a picture; `InlineSvg` puts it in.
 */
const wheel =
  '<svg viewBox="0 0 40 20"><path d="M2 18L20 2l18 16z" fill="#fae78b"/><circle cx="18" cy="12" r="2.5" fill="#c2a65f"/><circle cx="25" cy="14" r="1.5" fill="#c2a65f"/></svg>'

function InText() {
  return (
    <p className="text-read-sm">
      A piece of cheese, <InlineSvg svg={wheel} alt="cheese" width={40} height={20} />, that can be
      copied with its text.
    </p>
  )
}

export default {
  title: "Inline drawings",
  examples: { "In text": InText }
} satisfies GallerySection
