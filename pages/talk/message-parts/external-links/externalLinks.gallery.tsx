/*
 * Shows the link dialog with a short address and with one long enough to scroll. Both callbacks
 * are empty, so no button removes it.
 */
import type { GallerySection } from "../../../base/design-system/gallery/GallerySection.ts"
import { ExternalLinkDialog } from "./ExternalLinkDialog.tsx"

const ignore = () => {}
/**
 * Returns a component rather than an element, with the address fixed in it.
 */
const question = (href: string) => () => (
  <ExternalLinkDialog url={new URL(href)} onOpen={ignore} onClose={ignore} />
)

export default {
  title: "Links out of an answer",
  examples: {
    "A short address": {
      Example: question("https://www.tern.example/prices"),
      frameHeight: 320
    },
    "A long one": {
      Example: question(`https://${"long-name.".repeat(12)}test/?q=${"word".repeat(200)}`),
      frameHeight: 440
    }
  }
} satisfies GallerySection
