interface CarouselPlace {
  /** Of the slide that is shown, from 0. */
  readonly index: number
  readonly slideCount: number
  readonly isRightToLeft: boolean
}

/** The slide that a key leads to. Null for keys that mean something else. */
export function getCarouselSlide(
  key: string,
  { index, slideCount, isRightToLeft }: CarouselPlace
): number | null {
  const last = Math.max(slideCount - 1, 0)
  const ahead = isRightToLeft ? -1 : 1
  const clamp = (slide: number) => Math.min(Math.max(slide, 0), last)
  switch (key) {
    case "ArrowLeft":
      return clamp(index - ahead)
    case "ArrowRight":
      return clamp(index + ahead)
    case "Home":
      return 0
    case "End":
      return last
    default:
      return null
  }
}
