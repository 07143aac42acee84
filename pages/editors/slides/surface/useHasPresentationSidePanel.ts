import { useLayoutEffect, useState } from "react"

/** In pixels. Narrower ones have no room beside the slide. */
const SIDE_PANEL_MIN_CANVAS_WIDTH = 860

/** Whether there is room for a panel beside the slide. */
export function useHasPresentationSidePanel(canvas: HTMLElement | null): boolean {
  const [hasRoom, setHasRoom] = useState(false)
  useLayoutEffect(() => {
    if (!canvas) return undefined
    const measure = (): void => setHasRoom(canvas.clientWidth >= SIDE_PANEL_MIN_CANVAS_WIDTH)
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(canvas)
    return () => observer.disconnect()
  }, [canvas])
  return canvas !== null && hasRoom
}
