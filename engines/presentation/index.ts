export type { ComputedSlide, ComputedView } from "./computed/ComputedView.ts"
export { uint8ArrayToBase64 } from "./base64.ts"
export { EMOJI_FAMILIES, hasEmoji, splitCharacters } from "./fonts/emoji.ts"
export { collectPresentationFontFamilies } from "./fonts/deck/collectPresentationFontFamilies.ts"
export { createPresentationFontLoader } from "./fonts/deck/createPresentationFontLoader.ts"
export { loadSystemFaces } from "./fonts/deck/loadSystemFaces.ts"
export type { LoadSystemFont, SystemFontScript, SystemFontStyle } from "./fonts/deck/systemFonts.ts"
export {
  createPresentationMediaReferences,
  PRESENTATION_MEDIA_HREF_PREFIX,
  type PresentationMediaReferences
} from "./fonts/deck/createPresentationMediaReferences.ts"
export {
  PRESENTATION_FONT_FILES,
  type PresentationFontFile
} from "./fonts/deck/presentationFontFiles.ts"
export { readEmbeddedFontFaces } from "./fonts/deck/readEmbeddedFontFaces.ts"
export { provideFontModules } from "./fonts/files/fontModules.ts"
export type { PresentationFontFace } from "./fonts/PresentationFontFace.ts"
export type { MediaPart } from "./package/PackageGraph.ts"
export { PptxReadError, PptxXmlLimitError } from "./package/PptxReadError.ts"
export { readPptx, type ReadPptxOptions } from "./package/readPptx.ts"
export { flattenSourceShapeTree } from "./source/flattenSourceShapeTree.ts"
export type { PptxSourceModel } from "./source/PptxSourceModel.ts"
export type { ShapeNode } from "./source/ShapeNode.ts"
export type { TextBody } from "./text/TextBody.ts"
export { createComputedView } from "./computed/createComputedView.ts"
export { adaptSlide } from "./renderer/adaptSlide.ts"
export { createOpentypeSetup } from "./renderer/createOpentypeSetup.ts"
export type { RendererAdapterDiagnostic } from "./renderer/RendererAdapterDiagnostic.ts"
export type { RendererElement, RendererSlide } from "./renderer/RendererSlide.ts"
export type { RendererTextBody } from "./renderer/RendererText.ts"
export { createPresentationRenderOptions } from "./fonts/createPresentationRenderOptions.ts"
export type { LoadPresentationFonts } from "./fonts/deck/createPresentationFontLoader.ts"
export {
  renderPptxComputedViewToSvg,
  renderPptxSourceModelToSvg,
  type SvgRenderOptions,
  type SvgRenderReport
} from "./svg/renderPresentation.ts"
export { cutFontFile } from "./fonts/subsets/cutFontFile.ts"
export type { ParsedFont } from "./fonts/ParsedFont.ts"
export type { TextLine } from "./text-lines/TextLine.ts"
export { type Matrix, multiplyMatrices } from "./svg/matrix.ts"
