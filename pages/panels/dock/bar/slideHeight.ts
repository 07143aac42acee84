const SLIDE = { duration: 300, easing: "cubic-bezier(0.32, 0.72, 0, 1)" }

/** Lets an element grow or shrink from the height that it had before, in pixels. */
export function slideHeight(element: HTMLElement, from: number): void {
  const height = element.offsetHeight
  const isStill = matchMedia("(prefers-reduced-motion: reduce)").matches
  if (height === from || isStill) return
  element.animate([frameOf(from), frameOf(height)], SLIDE)
}

function frameOf(heightPx: number): Keyframe {
  return { height: `${heightPx}px`, overflow: "clip" }
}
