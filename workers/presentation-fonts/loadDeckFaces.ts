import {
  collectPresentationFontFamilies,
  type LoadPresentationFonts,
  loadSystemFaces,
  type LoadSystemFont,
  type PptxSourceModel,
  type PresentationFontFace,
  readEmbeddedFontFaces
} from "#engines/presentation/index.ts"

/** Where a worker's fonts come from. */
export interface FontSources {
  readonly loadFonts: LoadPresentationFonts
  readonly loadSystemFont: LoadSystemFont
}

/** The shipped faces that a deck is drawn with, those that it brings along, and then those of this machine. */
export async function loadDeckFaces(
  model: PptxSourceModel,
  { loadFonts, loadSystemFont }: FontSources
): Promise<readonly PresentationFontFace[]> {
  const [shipped, system] = await Promise.all([
    loadFonts(collectPresentationFontFamilies(model)),
    loadSystemFaces(model, loadSystemFont)
  ])
  return [...shipped, ...readEmbeddedFontFaces(model).faces, ...system]
}
