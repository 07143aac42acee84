import {
  collectPresentationFontFamilies,
  createComputedView,
  createPresentationRenderOptions,
  type LoadPresentationFonts,
  readEmbeddedFontFaces,
  readPptx,
  type ReadPptxOptions,
  renderPptxSourceModelToSvg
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
  readOptions: ReadPptxOptions,
  loadFonts: LoadPresentationFonts
): Promise<RenderedPreview> {
  const model = readPptx(bytes, readOptions)
  const shipped = await loadFonts(collectPresentationFontFamilies(model))
  const faces = [...shipped, ...readEmbeddedFontFaces(model).faces]
  const options = createPresentationRenderOptions(faces)
  const slideCount = model.slides.length
  const slides = await renderPreviewSlides({
    slideCount,
    computeSlide: (slideNumber) => createComputedView(model, { slides: [slideNumber] }).slides[0],
    renderSlide: async (slideNumber, imageHref) => {
      const slides = [slideNumber]
      const report = await renderPptxSourceModelToSvg(model, { ...options, slides, imageHref })
      return report.slides[0]?.svg
    }
  })
  return { slides, slideCount, ...previewSlideSize(model.presentation.slideSize) }
}
