import {
  createComputedView,
  createPresentationRenderOptions,
  readPptx,
  type ReadPptxOptions,
  renderPptxSourceModelToSvg
} from "#engines/presentation/index.ts"
import { type FontSources, loadDeckFaces } from "../presentation-fonts/loadDeckFaces.ts"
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
  fontSources: FontSources
): Promise<RenderedPreview> {
  const model = readPptx(bytes, readOptions)
  const options = createPresentationRenderOptions(await loadDeckFaces(model, fontSources))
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
