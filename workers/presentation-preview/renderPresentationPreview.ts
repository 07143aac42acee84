import {
  collectPresentationFontFamilies,
  createPresentationRenderOptions,
  type LoadPresentationFonts,
  readEmbeddedFontFaces,
  readPptx,
  type ReadPptxOptions
} from "#engines/presentation/index.ts"
import { previewSlideSize } from "./previewSlideSize.ts"
import { renderPreviewSlides } from "./renderPreviewSlides.ts"

export interface RenderedPreview {
  /** SVG documents from the first slide on. */
  readonly slides: readonly string[]
  readonly slideCount: number
  readonly width: number
  readonly height: number
}

export async function renderPresentationPreview(
  bytes: Uint8Array,
  options: ReadPptxOptions,
  loadFonts: LoadPresentationFonts
): Promise<RenderedPreview> {
  const model = readPptx(bytes, options)
  const shipped = await loadFonts(collectPresentationFontFamilies(model))
  const faces = [...shipped, ...readEmbeddedFontFaces(model).faces]
  return {
    slides: await renderPreviewSlides(model, createPresentationRenderOptions(faces)),
    slideCount: model.slides.length,
    ...previewSlideSize(model.presentation.slideSize)
  }
}
