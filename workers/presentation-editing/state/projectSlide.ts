/*
 * Gathers all that the page shows of one slide from two sources: the computed view for what is
 * drawn, and the source slide for what is only noted in the file, such as transition and builds.
 * Both must be there, or the result is undefined.
 */
import { type PptxSourceModel, slideNotes } from "#engines/presentation/index.ts"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import type { DrawnTables } from "../drawing/TableMeasurer.ts"
import { presentationEmuToPixels, USUAL_SLIDE_SIZE } from "../units.ts"
import { viewSlide } from "../viewSlide.ts"
import { projectBackground } from "./projectBackground.ts"
import { projectElements } from "./projectElements.ts"

/** What the page knows of one slide; undefined for one whose part is missing. */
export function projectSlide(
  document: PptxSourceModel,
  slideNumber: number,
  tables: DrawnTables
): SlideState | undefined {
  const {
    slides: [view],
    slideSize
  } = viewSlide(document, slideNumber)
  // Matched by part path, since the order of `document.slides` need not be that of the slide
  // numbers.
  const slide = document.slides.find(({ partPath }) => partPath === view?.partPath)
  if (!view || !slide) return undefined
  const { partPath: slideId } = slide
  // The part path serves as `slideId`; the id in the presentation is a separate one, found by
  // position, with slide 1 at index 0.
  return {
    slideId,
    pptxSlideId: document.presentation.slideIds[slideNumber - 1]!,
    slideNumber,
    width: presentationEmuToPixels(slideSize?.width ?? USUAL_SLIDE_SIZE.width),
    height: presentationEmuToPixels(slideSize?.height ?? USUAL_SLIDE_SIZE.height),
    isHidden: slide.isHidden ?? false,
    background: projectBackground(view.background),
    notes: slideNotes(document, slideId),
    builds: slide.builds?.length ?? 0,
    transition: slide.transition?.kind ?? null,
    elements: projectElements(slideId, view.elements, tables)
  }
}
