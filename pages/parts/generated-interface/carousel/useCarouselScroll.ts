import { useEffect, useState } from "react"
import { runsRightToLeft } from "../../../base/design-system/index.ts"
import { findPageTarget, type CarouselScroll } from "./findPageTarget.ts"

/** Scrolls a row of slides, which the browser holds at its snap points. */
export function useCarouselScroll() {
  const [viewport, setViewport] = useState<HTMLElement | null>(null)
  const [ability, setAbility] = useState({ back: false, forward: false })

  useEffect(() => {
    if (!viewport) return undefined
    const read = () => {
      const { position, end } = readScroll(viewport)
      // A page that is zoomed ends between two pixels.
      const next = { back: position > 1, forward: position < end - 1 }
      setAbility((last) => (last.back === next.back && last.forward === next.forward ? last : next))
    }
    const sizes = new ResizeObserver(read)
    for (const element of [viewport, ...viewport.children]) sizes.observe(element)
    viewport.addEventListener("scroll", read, { passive: true })
    return () => {
      sizes.disconnect()
      viewport.removeEventListener("scroll", read)
    }
  }, [viewport])

  const scrollTo = (position: number | undefined) => {
    if (!viewport || position === undefined) return
    const isRightToLeft = runsRightToLeft(viewport)
    viewport.scrollTo({ left: isRightToLeft ? -position : position })
  }
  return {
    setViewport,
    ...ability,
    page: (direction: 1 | -1) =>
      viewport && scrollTo(findPageTarget(readScroll(viewport), direction)),
    scrollToSlide: (index: number) => viewport && scrollTo(readScroll(viewport).snapPoints[index])
  }
}

/** Distances from the side where the text begins. */
function readScroll(viewport: HTMLElement): CarouselScroll & { readonly end: number } {
  const end = viewport.scrollWidth - viewport.clientWidth
  const position = Math.abs(viewport.scrollLeft)
  const isRightToLeft = runsRightToLeft(viewport)
  const frame = viewport.getBoundingClientRect()
  const snapPoints = Array.from(viewport.children, (slide) => {
    const { left, right } = slide.getBoundingClientRect()
    return Math.min(position + (isRightToLeft ? frame.right - right : left - frame.left), end)
  })
  return { snapPoints, position, width: viewport.clientWidth, end }
}
