import type { ViewPlace } from "#shared/desktop/quorvel-apps/rpc.ts"

/**
 * Tells where an element is: now, on the way of each slide, and at rest. One that `jumps` can also be
 * elsewhere at once, in the same size. Gives the function that ends it.
 */
export function followPlace(
  element: HTMLElement,
  tell: (place: ViewPlace) => void,
  { jumps = false }: { readonly jumps?: boolean } = {}
): () => void {
  let last = ""
  let nextFrame = 0
  const look = () => {
    cancelAnimationFrame(nextFrame)
    if (isMoving(element)) nextFrame = requestAnimationFrame(look)
    const { x, y, width, height } = element.getBoundingClientRect()
    const place = { x, y, width, height, cornerRadii: readCornerRadii(element) }
    if (JSON.stringify(place) === last) return
    last = JSON.stringify(place)
    tell(place)
  }
  // A slide lays the page out for its end, so the new size comes first and the way there after it.
  const observer = new ResizeObserver(look)
  observer.observe(element)
  const listeners = new AbortController()
  for (const change of ["transitionrun", "transitionend", "resize"]) {
    addEventListener(change, look, { signal: listeners.signal })
  }
  look()
  const stopFollowingJumps = jumps ? followJumps(element, look) : undefined
  return () => {
    stopFollowingJumps?.()
    cancelAnimationFrame(nextFrame)
    observer.disconnect()
    listeners.abort()
  }
}

/** The browser tells when the element leaves the part of the window that it fills now. */
function followJumps(element: HTMLElement, tell: () => void): () => void {
  let observer: IntersectionObserver | undefined
  const watch = (): void => {
    observer?.disconnect()
    const { top, left, right, bottom } = element.getBoundingClientRect()
    const edges = [top, innerWidth - right, innerHeight - bottom, left]
    const rootMargin = edges.map((edge) => `${-Math.floor(edge)}px`).join(" ")
    let isFirst = true
    observer = new IntersectionObserver(
      () => {
        // It begins with what is known.
        if (!isFirst) {
          tell()
          watch()
        }
        isFirst = false
      },
      { rootMargin, threshold: [0.5, 1] }
    )
    observer.observe(element)
  }
  watch()
  return () => observer?.disconnect()
}

/** Whether something that holds the element is on its way, and gets there. */
function isMoving(element: Element): boolean {
  for (let box: Element | null = element; box; box = box.parentElement) {
    if (box.getAnimations().some(isEnding)) return true
  }
  return false
}

const isEnding = ({ playState, effect }: Animation): boolean =>
  playState === "running" && Number.isFinite(effect?.getComputedTiming().endTime)

const corners = [
  ["top", "left"],
  ["top", "right"],
  ["bottom", "right"],
  ["bottom", "left"]
] as const

/** A view is not in the page: what rounds the page's own corners does not reach it. */
function readCornerRadii(element: HTMLElement): ViewPlace["cornerRadii"] {
  const place = element.getBoundingClientRect()
  return corners.map(([y, x]) => {
    let radius = 0
    for (let box = element.parentElement; box; box = box.parentElement) {
      const edges = box.getBoundingClientRect()
      if (edges[y] !== place[y] || edges[x] !== place[x]) break
      const style = getComputedStyle(box)
      const own = Number.parseFloat(style.getPropertyValue(`border-${y}-${x}-radius`))
      if (style.overflow !== "visible") radius = Math.max(radius, own)
    }
    return radius
  })
}
