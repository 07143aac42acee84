export interface ScrollPosition {
  readonly top: number
  readonly left: number
}

/** Lets an owner say where a box is scrolled to, without taking its own word for the user's. */
export interface ScrollController {
  /** Nothing moves yet. */
  readonly set: (position: ScrollPosition) => void
  readonly restore: (viewport: HTMLElement) => void
  /** Where the user has scrolled to, if it was the user. */
  readonly readChange: (viewport: HTMLElement) => ScrollPosition | null
}

export function createScrollPosition(initial: ScrollPosition): ScrollController {
  let desired = initial
  let displayed = initial
  return {
    set: (position) => {
      desired = position
    },
    restore: (viewport) => {
      viewport.scrollTo(desired)
      displayed = read(viewport)
    },
    readChange: (viewport) => {
      const position = read(viewport)
      if (isSame(position, displayed) || isSame(position, clamp(desired, viewport))) return null
      desired = position
      displayed = position
      return position
    }
  }
}

const read = ({ scrollTop, scrollLeft }: HTMLElement): ScrollPosition => ({
  top: Math.max(0, scrollTop),
  left: Math.max(0, scrollLeft)
})

const isSame = (a: ScrollPosition, b: ScrollPosition): boolean =>
  a.top === b.top && a.left === b.left

/** The browser goes no further than there is content. */
function clamp({ top, left }: ScrollPosition, viewport: HTMLElement): ScrollPosition {
  return {
    top: Math.min(top, Math.max(0, viewport.scrollHeight - viewport.clientHeight)),
    left: Math.min(left, Math.max(0, viewport.scrollWidth - viewport.clientWidth))
  }
}
