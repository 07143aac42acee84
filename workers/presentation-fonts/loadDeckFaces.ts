import {
  collectPresentationFontFamilies,
  type LoadPresentationFonts,
  type PptxSourceModel,
  type PresentationFontFace,
  readEmbeddedFontFaces
} from "#engines/presentation/index.ts"

/** The shipped faces that a deck is drawn with, then those that it brings along. */
export async function loadDeckFaces(
  model: PptxSourceModel,
  loadFonts: LoadPresentationFonts
): Promise<readonly PresentationFontFace[]> {
  const shipped = await loadFonts(collectPresentationFontFamilies(model))
  return [...shipped, ...readEmbeddedFontFaces(model).faces]
}
