/*
 * Shows the listening mark with a made-up level that swings between 0.12 and 0.96, and once
 * without any level.
 */
import type { GallerySection } from "../../base/design-system/gallery/GallerySection.ts"
import { ListeningMark } from "./ListeningMark.tsx"

/** Somebody who speaks and breathes. */
const readLevel = () => 0.54 + 0.42 * Math.sin(performance.now() / 250)

const Listening = () => <ListeningMark readLevel={readLevel} />
const Thinking = () => <ListeningMark readLevel={null} />

export default {
  title: "Voice input",
  examples: { Listening, Thinking }
} satisfies GallerySection
