import type { PresentationFontFace } from "../PresentationFontFace.ts"
import {
  DEFAULT_FAMILY,
  PRESENTATION_FONT_FILES,
  type PresentationFontFile
} from "./presentationFontFiles.ts"

/** Loads the faces of families, or of single paths; the default family's always. */
export type LoadPresentationFonts = (
  families: readonly string[]
) => Promise<readonly PresentationFontFace[]>

/** Each file is read once, however many decks and callers want it. One that failed is read again. */
export function createPresentationFontLoader(
  loadFace: (file: PresentationFontFile) => Promise<PresentationFontFace["data"]>
): LoadPresentationFonts {
  const faces = new Map<string, Promise<PresentationFontFace>>()
  const load = (file: PresentationFontFile) => {
    const known = faces.get(file.path)
    if (known) return known
    const face = readFace(file).catch((error: unknown) => {
      faces.delete(file.path)
      throw error
    })
    faces.set(file.path, face)
    return face
  }
  const readFace = async (file: PresentationFontFile) => ({
    name: file.name,
    data: await loadFace(file)
  })
  return (families) => {
    const wanted = new Set([DEFAULT_FAMILY, ...families])
    return Promise.all(
      PRESENTATION_FONT_FILES.filter(
        ({ family, path }) => wanted.has(family) || wanted.has(path)
      ).map(load)
    )
  }
}
