/*
 * Keeps a zoom factor from 1 to 4, which step moves along fixed values and the wheel changes
 * smoothly. After a change the layout effect scrolls the stage, before the browser paints, so that
 * the remembered center is in the middle again. Scrolling updates that center, and a return to the
 * fit zoom resets it.
 */
import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from "react"

/** The whole slide can be seen. */
export const PRESENTATION_FIT_ZOOM = 1
const MOST_ZOOM = 4
const STEPS = [1, 1.25, 1.5, 2, 3, MOST_ZOOM]

export interface Zoom {
  readonly zoom: number
  readonly canStep: (direction: -1 | 1) => boolean
  readonly step: (direction: -1 | 1) => void
  readonly fit: () => void
}

/** How large the slide is shown in the element that it scrolls in. What is in the middle stays there. */
export function useZoom(stage: RefObject<HTMLElement | null>): Zoom {
  const [zoom, setZoom] = useState(PRESENTATION_FIT_ZOOM)
  /** As shares of what can be scrolled. */
  const center = useRef({ x: 0.5, y: 0.5 })
  useLayoutEffect(() => {
    const element = stage.current
    if (!element) return undefined
    if (zoom <= PRESENTATION_FIT_ZOOM) {
      center.current = { x: 0.5, y: 0.5 }
      return undefined
    }
    // At x = 0.5, with a scrollWidth of 2000 and a clientWidth of 800, this scrolls to 600;
    // remember turns that back into (600 + 400) / 2000 = 0.5.
    const { x, y } = center.current
    element.scrollTo(
      x * element.scrollWidth - element.clientWidth / 2,
      y * element.scrollHeight - element.clientHeight / 2
    )
    const remember = (): void => {
      center.current = {
        x: (element.scrollLeft + element.clientWidth / 2) / element.scrollWidth,
        y: (element.scrollTop + element.clientHeight / 2) / element.scrollHeight
      }
    }
    element.addEventListener("scroll", remember)
    return () => element.removeEventListener("scroll", remember)
  }, [stage, zoom])

  const turnWheel = useEffectEvent((event: WheelEvent) => {
    // Two fingers that move apart are told like this, too.
    if (!event.ctrlKey && !event.metaKey) return
    event.preventDefault()
    // Equal turns give equal ratios: a deltaY of -200 multiplies by about 2.72, and 200 divides by
    // it.
    const next = zoom * Math.exp(-event.deltaY / 200)
    setZoom(Math.min(Math.max(next, PRESENTATION_FIT_ZOOM), MOST_ZOOM))
  })
  useEffect(() => {
    const element = stage.current
    const turn = (event: WheelEvent): void => turnWheel(event)
    // In a passive listener preventDefault does nothing, and the browser would zoom the page as
    // well.
    element?.addEventListener("wheel", turn, { passive: false })
    return () => element?.removeEventListener("wheel", turn)
  }, [stage])

  // From a wheel zoom of 1.7 this gives 2 upwards and 1.5 downwards; undefined at either end.
  const next = (direction: -1 | 1): number | undefined =>
    direction === 1 ? STEPS.find((one) => one > zoom) : STEPS.findLast((one) => one < zoom)
  return {
    zoom,
    canStep: (direction) => next(direction) !== undefined,
    step: (direction) => setZoom(next(direction) ?? zoom),
    fit: () => setZoom(PRESENTATION_FIT_ZOOM)
  }
}
