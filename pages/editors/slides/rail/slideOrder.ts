import type { SlideState } from "#shared/records/presentations/PresentationState.ts"

/** Shown while the deck still takes a move. */
export interface OptimisticOrder {
  /** As the deck had them when the move began. */
  readonly baseIds: readonly string[]
  readonly orderIds: readonly string[]
}

type Slide = Pick<SlideState, "slideId">

/** Once the deck has other slides or another order, its own counts. */
export function applyOptimisticOrder<Shown extends Slide>(
  slides: readonly Shown[],
  optimistic: OptimisticOrder | null
): readonly Shown[] {
  const isCurrent =
    optimistic?.baseIds.length === slides.length &&
    slides.every(({ slideId }, index) => slideId === optimistic.baseIds[index])
  if (!isCurrent) return slides
  const known = new Map(slides.map((slide) => [slide.slideId, slide]))
  return optimistic.orderIds.flatMap((slideId) => known.get(slideId) ?? [])
}

/** Takes them out and puts them in together, so that the first gets that number. */
export function moveSlideBlock(
  orderIds: readonly string[],
  slideIds: readonly string[],
  toSlideNumber: number
): readonly string[] {
  const moved = new Set(slideIds)
  const block = orderIds.filter((slideId) => moved.has(slideId))
  return orderIds.filter((slideId) => !moved.has(slideId)).toSpliced(toSlideNumber - 1, 0, ...block)
}
