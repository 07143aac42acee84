import { runsRightToLeft } from "../kit/runsRightToLeft.ts"
import type { CarouselState } from "./CarouselContext.ts"

/** A box that the browser scrolls from slide to slide. */
export interface SlideView {
  readonly viewport: HTMLElement
  readonly isVertical: boolean
}

const slidesOf = ({ viewport }: SlideView): readonly Element[] =>
  Array.from(viewport.querySelectorAll("[data-slot=carousel-item]"))

/** How far ahead of the view's start a slide begins, whichever way the page runs. */
function distanceTo(slide: Element, { viewport, isVertical }: SlideView): number {
  const from = viewport.getBoundingClientRect()
  const to = slide.getBoundingClientRect()
  if (isVertical) return to.bottom - from.bottom
  return runsRightToLeft(viewport) ? from.left - to.left : to.right - from.right
}

export function readCarouselState(view: SlideView): CarouselState {
  const { viewport, isVertical } = view
  const slides = slidesOf(view)
  const distances = slides.map((slide) => Math.abs(distanceTo(slide, view)))
  const scrolled = Math.abs(isVertical ? viewport.scrollTop : viewport.scrollLeft)
  const range = isVertical
    ? viewport.scrollHeight - viewport.clientHeight
    : viewport.scrollWidth - viewport.clientWidth
  return {
    selectedIndex: Math.max(0, distances.indexOf(Math.min(...distances))),
    slideCount: slides.length,
    // A page that is zoomed ends between two pixels.
    canScrollPrev: scrolled > 1,
    canScrollNext: scrolled < range - 1
  }
}

export function scrollToSlide(index: number, view: SlideView): void {
  const slide = slidesOf(view)[index]
  if (!slide) return
  const distance = distanceTo(slide, view)
  if (view.isVertical) view.viewport.scrollBy({ top: distance })
  else view.viewport.scrollBy({ left: runsRightToLeft(view.viewport) ? -distance : distance })
}

/** Tells whenever another slide is in view, or there are others. The returned function stops it. */
export function watchSlides({ viewport }: SlideView, onChange: () => void): () => void {
  const sizes = new ResizeObserver(onChange)
  sizes.observe(viewport)
  const slides = new MutationObserver(onChange)
  slides.observe(viewport, { childList: true, subtree: true })
  viewport.addEventListener("scroll", onChange, { passive: true })
  return () => {
    sizes.disconnect()
    slides.disconnect()
    viewport.removeEventListener("scroll", onChange)
  }
}
