import { type ComputedView, type PptxSourceModel, slideNotes } from "#engines/presentation/index.ts"
import type {
  SlideBackground,
  SlideState
} from "#shared/records/presentations/PresentationState.ts"
import { presentationEmuToPixels } from "../units.ts"
import { viewSlide } from "../viewSlide.ts"
import { projectElements } from "./projectElements.ts"

/** What the page knows of one slide; undefined for one whose part is missing. */
export function projectSlide(
  document: PptxSourceModel,
  slideNumber: number
): SlideState | undefined {
  const {
    slides: [view],
    slideSize
  } = viewSlide(document, slideNumber)
  const slide = document.slides.find(({ partPath }) => partPath === view?.partPath)
  if (!view || !slide) return undefined
  const { partPath: slideId } = slide
  return {
    slideId,
    pptxSlideId: document.presentation.slideIds[slideNumber - 1]!,
    slideNumber,
    width: presentationEmuToPixels(slideSize?.width ?? USUAL_SIZE.width),
    height: presentationEmuToPixels(slideSize?.height ?? USUAL_SIZE.height),
    isHidden: slide.isHidden ?? false,
    background: projectBackground(view.background),
    notes: slideNotes(document, slideId),
    builds: slide.builds?.length ?? 0,
    transition: slide.transition?.kind ?? null,
    elements: projectElements(slideId, view.elements)
  }
}

const USUAL_SIZE = { width: 9_144_000, height: 6_858_000 }

type Background = ComputedView["slides"][number]["background"]

function projectBackground(background: Background): SlideBackground {
  const fill = background && "fill" in background ? background.fill : undefined
  if (!fill) return { kind: "color", color: "FFFFFF" }
  if (fill.kind === "solid" && fill.color) return { kind: "color", color: fill.color.hex.slice(1) }
  if (fill.kind !== "image" || fill.tile || !fill.media) return { kind: "other" }
  const { left = 0, top = 0, right = 0, bottom = 0 } = fill.crop ?? {}
  return {
    kind: "image",
    crop: { left: share(left), top: share(top), right: share(right), bottom: share(bottom) }
  }
}

/** A file counts in thousandths of a percent. */
const share = (part: number): number => part / 100_000
