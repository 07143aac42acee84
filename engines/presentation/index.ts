export type { ComputedSlide, ComputedView } from "./reading/computed/ComputedView.ts"
export { base64ToUint8Array, uint8ArrayToBase64 } from "./base/base64.ts"
export { EMOJI_FAMILIES, hasEmoji, splitCharacters } from "./drawing/fonts/emoji.ts"
export { shippedFamilyFor } from "./drawing/fonts/deck/bundledFamilies.ts"
export { collectPresentationFontFamilies } from "./drawing/fonts/deck/collectPresentationFontFamilies.ts"
export { createPresentationFontLoader } from "./drawing/fonts/deck/createPresentationFontLoader.ts"
export { collectForeignScripts, loadSystemFaces } from "./drawing/fonts/deck/loadSystemFaces.ts"
export type {
  LoadSystemFont,
  SystemFontScript,
  SystemFontStyle
} from "./drawing/fonts/deck/systemFonts.ts"
export {
  createPresentationMediaReferences,
  PRESENTATION_MEDIA_HREF_PREFIX,
  type PresentationMediaReferences
} from "./drawing/fonts/deck/createPresentationMediaReferences.ts"
export {
  PRESENTATION_FONT_FILES,
  type PresentationFontFile
} from "./drawing/fonts/deck/presentationFontFiles.ts"
export { readEmbeddedFontFaces } from "./drawing/fonts/deck/readEmbeddedFontFaces.ts"
export { provideFontModules } from "./drawing/fonts/files/fontModules.ts"
export type { PresentationFontFace } from "./drawing/fonts/PresentationFontFace.ts"
export type { MediaPart } from "../office-files/index.ts"
export { PptxReadError, PptxXmlLimitError } from "./reading/deck/PptxReadError.ts"
export { readPptx, type ReadPptxOptions } from "./reading/deck/readPptx.ts"
export { flattenSourceShapeTree } from "./reading/shapes/flattenSourceShapeTree.ts"
export { slideNumbersOf } from "./reading/deck/slideNumbersOf.ts"
export type { BuildTarget, SlideBuild } from "./reading/builds/SlideBuild.ts"
export type { SlideTransition } from "./reading/builds/SlideTransition.ts"
export type { PptxSourceModel } from "./reading/deck/PptxSourceModel.ts"
export type { ShapeNode } from "./reading/shapes/ShapeNode.ts"
export type { TextBody } from "./reading/text/TextBody.ts"
export { createComputedTemplateView } from "./reading/computed/createComputedTemplateView.ts"
export { createComputedView } from "./reading/computed/createComputedView.ts"
export { holdsMoreThanText } from "./reading/computed/elements/computeShapeElement.ts"
export { adaptSlide } from "./drawing/adapter/adaptSlide.ts"
export { createOpentypeSetup } from "./drawing/deck/createOpentypeSetup.ts"
export type { RendererAdapterDiagnostic } from "./drawing/adapter/RendererAdapterDiagnostic.ts"
export type { RendererElement, RendererSlide } from "./drawing/model/RendererSlide.ts"
export type { RendererTextBody } from "./drawing/model/RendererText.ts"
export { createPresentationRenderOptions } from "./drawing/fonts/createPresentationRenderOptions.ts"
export type { LoadPresentationFonts } from "./drawing/fonts/deck/createPresentationFontLoader.ts"
export { firstDirection } from "./drawing/layout/bidi/firstDirection.ts"
export { fitText, type TextFit } from "./drawing/deck/fitText.ts"
export { type DrawnTable, measureTables, tablesOf } from "./drawing/deck/measureTables.ts"
export {
  renderPptxComputedViewToSvg,
  renderPptxSourceModelToSvg,
  type SvgRenderOptions,
  type SvgRenderReport
} from "./drawing/deck/renderPresentation.ts"
export { SlideMemory } from "./drawing/svg/SlideMemory.ts"
export { readImageHeader } from "./drawing/paint/pictures/imageNativeSize.ts"
export { cutFontFile } from "./drawing/fonts/subsets/cutFontFile.ts"
export type { ParsedFont } from "./drawing/fonts/ParsedFont.ts"
export type { TextLine } from "./drawing/text-lines/TextLine.ts"
export { type Matrix, multiplyMatrices } from "./drawing/markup/matrix.ts"
export { copyDrawings } from "./editing/clipboard/copyDrawings.ts"
export { copySlide } from "./editing/clipboard/copySlide.ts"
export { changedSlides } from "./editing/changedSlides.ts"
export { type EditorCommand, runCommands } from "./editing/commands/runCommand.ts"
export { editableTransform } from "./editing/model/editableTransform.ts"
export { imageTypeOf } from "./editing/linkPicture.ts"
export { isDeletableShape } from "./editing/isDeletableShape.ts"
export { placeGroupChild, placeInGroup } from "./editing/placeGroupChild.ts"
export type { ParagraphFormat } from "./editing/formatParagraphs.ts"
export type { RunPiece } from "./editing/replaceParagraphs.ts"
export { createEditorSession, type EditorSession } from "./editing/session/EditorSession.ts"
export { slideNotes } from "./editing/slideNotes.ts"
export type { ComputedElement } from "./reading/computed/ComputedView.ts"
export type { ComputedParagraph, ComputedTextBody } from "./reading/inherited/ComputedText.ts"
export type { SourceHandle } from "./reading/origin/SourceHandle.ts"
export type { ComputedFill } from "./reading/inherited/ComputedPaint.ts"
export type { ResolvedColor } from "../office-files/index.ts"
export type { PresetGeometry, SourceGeometry, SourceGroup } from "./reading/shapes/ShapeNode.ts"
export { presetConnectionSites } from "./drawing/shapes/presets/presetShape.ts"
export { isPresetShape } from "./drawing/shapes/presets/PresetDefinition.ts"
export type { SourceFill } from "./reading/paint/SourceFill.ts"
export type { SourceTransform } from "./reading/paint/SourceTransform.ts"
export { isFromAlternateContent } from "./reading/shapes/withReadOnlyUnaddressableText.ts"
export { writePptx } from "./writing/writePptx.ts"
export { withShapeAlone } from "./editing/changeDeck.ts"
