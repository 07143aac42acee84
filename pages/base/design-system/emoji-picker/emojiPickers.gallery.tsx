/*
 * Shows the emoji picker in the gallery with one custom category of two emojis, whose pictures are
 * drawn inline as SVG data URLs.
 */
import type { GallerySection } from "../gallery/GallerySection.ts"
import { prepareCustomCategories } from "./customEmojiCategories.ts"
import { SivoEmojiPicker } from "./SivoEmojiPicker.tsx"

/**
 * The encoding matters for the colour: a bare # in a data URL would begin its fragment and cut the
 * picture off.
 */
const picture = (colour: string) =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 8 8"><path fill="${colour}" d="M0 7l4-6 4 6z"/></svg>`)}`

/**
 * Prepared once for the module, so that each render hands the picker the same object.
 */
const custom = prepareCustomCategories([
  {
    id: "dairy",
    label: "Solheim Dairy",
    emojis: [
      { shortcode: "fjellost", label: "Fjellost", imageUrl: picture("#c2a65f") },
      { shortcode: "brunost", label: "Brunost", imageUrl: picture("#a37d64") }
    ]
  }
])

function WithOwnEmojis() {
  return (
    <div className="w-fit max-w-full rounded-card-md bg-overlay ring-1 ring-darker shadow-menu">
      <SivoEmojiPicker preparedCustom={custom} onEmojiSelect={() => {}} />
    </div>
  )
}

export default {
  title: "Emoji pickers",
  examples: { "With own emojis": WithOwnEmojis }
} satisfies GallerySection
