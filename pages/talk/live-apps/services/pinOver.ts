const PINNED_FRAME_PROPERTIES = ["left", "top", "width", "height"] as const
/** Longer than a panel takes to open. */
const FOLLOW_PANEL_MS = 400

/** Keeps a frame over a place that moves, since a frame that is moved in the page loads again. */
export function pinOver(frame: HTMLElement, slot: HTMLElement): () => void {
  let followUntil = 0
  let nextFrame: number | null = null

  const place = (): void => {
    const bounds = slot.getBoundingClientRect()
    for (const name of PINNED_FRAME_PROPERTIES) frame.style[name] = `${bounds[name]}px`
  }
  const follow = (): void => {
    nextFrame = null
    place()
    if (performance.now() < followUntil) nextFrame = requestAnimationFrame(follow)
  }
  const placeAndFollow = (): void => {
    place()
    followUntil = performance.now() + FOLLOW_PANEL_MS
    nextFrame ??= requestAnimationFrame(follow)
  }

  place()
  const observer = new ResizeObserver(placeAndFollow)
  observer.observe(slot)
  addEventListener("resize", placeAndFollow)
  return () => {
    if (nextFrame !== null) cancelAnimationFrame(nextFrame)
    observer.disconnect()
    removeEventListener("resize", placeAndFollow)
    for (const name of PINNED_FRAME_PROPERTIES) frame.style[name] = ""
  }
}
