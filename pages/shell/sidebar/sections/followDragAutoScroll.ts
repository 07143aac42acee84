import { getDragAutoScrollStep } from "./dragAutoScroll.ts"
import { getStuckHeadersBottom, SIDEBAR_VIEWPORT_SELECTOR } from "./stuckHeaders.ts"

/** Scrolls the sidebar while something is dragged near its edges. Gives the function that ends it. */
export function followDragAutoScroll(list: HTMLElement): () => void {
  const viewport = list.closest(SIDEBAR_VIEWPORT_SELECTOR)
  if (!viewport) return () => {}
  let pointerY: number | null = null
  let frame = 0
  const scroll = (): void => {
    frame = 0
    if (pointerY === null) return
    const top = getStuckHeadersBottom(viewport)
    const { bottom } = viewport.getBoundingClientRect()
    const step = getDragAutoScrollStep({ pointerY, top, bottom })
    if (step === 0) return
    viewport.scrollBy({ top: step, behavior: "instant" })
    frame = requestAnimationFrame(scroll)
  }
  const follow = (event: DragEvent): void => {
    pointerY = event.clientY
    if (frame === 0) frame = requestAnimationFrame(scroll)
  }
  const stop = (): void => {
    pointerY = null
  }
  const events = new AbortController()
  const { signal } = events
  list.addEventListener("dragover", follow, { signal })
  list.addEventListener("dragleave", stop, { signal })
  for (const end of ["dragend", "drop"]) addEventListener(end, stop, { signal, capture: true })
  return () => {
    events.abort()
    cancelAnimationFrame(frame)
  }
}
