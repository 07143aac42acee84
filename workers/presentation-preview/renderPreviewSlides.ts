import type { ComputedSlide, MediaPart } from "#engines/presentation/index.ts"
import { PRESENTATION_MAX_SLIDE_COUNT } from "#shared/records/presentations/index.ts"
import { OMITTED_PICTURE_HREF } from "../presentation-limits/omittedPicture.ts"
import { base64Length, inlinedMediaCharacters } from "./inlinedMediaCharacters.ts"

const PRESENTATION_PREVIEW_MAX_SVG_CHARACTERS = 100_000_000

/** The slides of one deck that are there, by their places from 1 on. */
export interface PreviewDeck {
  readonly slideCount: number
  computeSlide(place: number): ComputedSlide | undefined
  /** `imageHref` is asked for each picture. Without an answer the picture becomes a part of the slide. */
  renderSlide(
    place: number,
    imageHref: (media: MediaPart) => string | undefined
  ): Promise<string | undefined>
}

/**
 * The first slides that fit into the budget together. The first one is kept whatever it costs, if need be
 * without some of its pictures; the others are kept whole or not at all.
 */
export async function renderPreviewSlides(
  deck: PreviewDeck,
  maxCharacters = PRESENTATION_PREVIEW_MAX_SVG_CHARACTERS
): Promise<readonly string[]> {
  const slides: string[] = []
  const slideCount = Math.min(deck.slideCount, PRESENTATION_MAX_SLIDE_COUNT)
  let characters = 0
  for (let place = 1; place <= slideCount; place++) {
    const isFirst = slides.length === 0
    let slide: PreviewSlide | undefined
    try {
      slide = await renderPreviewSlide(deck, place, maxCharacters - characters)
    } catch (error) {
      if (isFirst) throw error
      break
    }
    if (!slide) break
    characters += slide.svg.length
    if (!isFirst && (slide.imagesOmitted || characters > maxCharacters)) break
    slides.push(slide.svg)
  }
  return slides
}

interface PreviewSlide {
  readonly svg: string
  readonly imagesOmitted: boolean
}

/** Undefined for a slide whose pictures alone are too much. */
async function renderPreviewSlide(
  deck: PreviewDeck,
  place: number,
  budget: number
): Promise<PreviewSlide | undefined> {
  const computed = deck.computeSlide(place)
  const estimate = computed ? inlinedMediaCharacters(computed) : 0
  if (estimate > budget) return undefined
  let pictureBudget = budget - estimate
  let imagesOmitted = false
  const svg = await deck.renderSlide(place, ({ bytes }) => {
    const cost = base64Length(bytes.length)
    if (cost <= pictureBudget) {
      pictureBudget -= cost
      return undefined
    }
    imagesOmitted = true
    return OMITTED_PICTURE_HREF
  })
  if (svg === undefined) throw new Error(`Slide ${place} could not be rendered.`)
  return { svg, imagesOmitted }
}
