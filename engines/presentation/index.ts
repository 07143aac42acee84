export { collectPresentationFontFamilies } from "./fonts/deck/collectPresentationFontFamilies.ts"
export { createPresentationFontLoader } from "./fonts/deck/createPresentationFontLoader.ts"
export {
  createPresentationMediaReferences,
  PRESENTATION_MEDIA_HREF_PREFIX,
  type PresentationMediaReferences
} from "./fonts/deck/createPresentationMediaReferences.ts"
export type { PresentationFontFile } from "./fonts/deck/presentationFontFiles.ts"
export { readEmbeddedFontFaces } from "./fonts/deck/readEmbeddedFontFaces.ts"
export { provideFontModules } from "./fonts/files/fontModules.ts"
export type { PresentationFontFace } from "./fonts/PresentationFontFace.ts"
