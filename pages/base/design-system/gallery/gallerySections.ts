import type { GallerySection } from "./GallerySection.ts"

const files = import.meta.glob<GallerySection>("../../../**/*.gallery.tsx", { import: "default" })

/** Loads a section, by the name of its file: "buttons" stands for `buttons.gallery.tsx`. */
export const gallerySections: ReadonlyMap<string, () => Promise<GallerySection>> = new Map(
  Object.entries(files).map(([path, load]) => [
    path.slice(path.lastIndexOf("/") + 1, -".gallery.tsx".length),
    load
  ])
)
