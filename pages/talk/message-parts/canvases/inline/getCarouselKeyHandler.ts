import type { KeyboardEvent } from "react"
import { findPlaceAfterKey, runsRightToLeft } from "../../../../base/design-system/index.ts"

interface Carousel {
  /** Of the slide that is shown, from 0. */
  readonly index: number
  readonly slideCount: number
  readonly onShow: (index: number) => void
}

/** For the focused carousel of a presentation. Gives its `onKeyDown`. */
export const getCarouselKeyHandler =
  ({ index, slideCount, onShow }: Carousel) =>
  (event: KeyboardEvent<HTMLElement>): void => {
    // Alt and an arrow go back in the app.
    if (event.altKey || event.ctrlKey || event.metaKey) return
    const isRightToLeft = runsRightToLeft(event.currentTarget)
    const slide = findPlaceAfterKey(event.key, {
      from: index,
      count: slideCount,
      orientation: "horizontal",
      isRightToLeft
    })
    if (slide === null) return
    event.preventDefault()
    onShow(slide)
  }
