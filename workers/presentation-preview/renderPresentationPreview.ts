/*
 * Reads a deck and draws its first slides as SVG. The model is read once, and the fonts it needs
 * are loaded before any slide is drawn; renderPreviewSlides then decides how many slides are kept
 * and calls back here to compute and draw each one by its place.
 */
import {
  type ComputedView,
  createComputedView,
  createPresentationRenderOptions,
  readPptx,
  type ReadPptxOptions,
  renderPptxComputedViewToSvg,
  slideNumbersOf
} from "#engines/presentation/index.ts"
import { type FontSources, loadDeckFaces } from "../presentation-fonts/loadDeckFaces.ts"
import { previewSlideSize } from "./previewSlideSize.ts"
import { renderPreviewSlides } from "./renderPreviewSlides.ts"

export interface RenderedPreview {
  /** SVG documents from the first slide on. */
  readonly slides: readonly string[]
  /**
   * Of the whole deck, so it can be greater than the number of slides drawn.
   */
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
  const slideNumbers = slideNumbersOf(model)
  const slideCount = slideNumbers.length
  // A slide is looked at before it is drawn.
  let latest: { readonly slideNumber: number; readonly view: ComputedView } | undefined
  // Computing and drawing the same place share one view. Only the latest is held, so the views of
  // earlier slides don't pile up in a long deck.
  const viewOf = (place: number): ComputedView => {
    const slideNumber = slideNumbers[place - 1]!
    if (latest?.slideNumber !== slideNumber) {
      latest = { slideNumber, view: createComputedView(model, { slides: [slideNumber] }) }
    }
    return latest.view
  }
  const slides = await renderPreviewSlides({
    slideCount,
    // The view was made for a single slide, so that slide is its first.
    computeSlide: (place) => viewOf(place).slides[0],
    renderSlide: async (place, imageHref) => {
      const view = viewOf(place)
      const report = await renderPptxComputedViewToSvg(view, {
        ...options,
        source: model,
        imageHref
      })
      return report.slides[0]?.svg
    }
  })
  return { slides, slideCount, ...previewSlideSize(model.presentation.slideSize) }
}
