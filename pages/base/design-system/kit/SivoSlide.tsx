import { Component, type RefObject } from "react"
import { readMotionTiming } from "./glide.ts"
import { runsRightToLeft } from "./runsRightToLeft.ts"

export interface SivoSlideProps {
  /** What holds the parts that move. */
  readonly root: RefObject<HTMLElement | null>
  /** Every change of it is a slide. */
  readonly on: unknown
}

/**
 * Slides the parts of a window to their new places when a sidebar or a dock opens or closes beside
 * them. Draws nothing.
 *
 * The page is laid out once, for the end of the slide; on the way there only finished layers move.
 * To animate a width instead would lay out, and in a long chat repaint, the whole page in each frame.
 * It is a class because React tells only classes when the page is about to change.
 */
export class SivoSlide extends Component<SivoSlideProps> {
  override getSnapshotBeforeUpdate({ on }: SivoSlideProps): Places | null {
    const root = this.props.root.current
    return root && on !== this.props.on ? readPlaces(root) : null
  }

  override componentDidUpdate(_props: SivoSlideProps, _state: unknown, places: Places | null) {
    if (places && this.props.root.current) slideFrom(places, this.props.root.current)
  }

  override render() {
    return null
  }
}

/** For each part the pixel at which its line of text would begin, the outer parts first. */
type Places = ReadonlyMap<HTMLElement, number>

/** Enough for the frame of any page; what lies deeper moves along with it. */
const MAX_PARTS = 400
const ANIMATION_ID = "sivo-slide"

function readPlaces(root: HTMLElement): Places {
  const startEdge = runsRightToLeft(root) ? "right" : "left"
  const places = new Map<HTMLElement, number>()
  // The list grows while it is walked.
  const parts = [...root.children]
  for (const part of parts) {
    if (places.size === MAX_PARTS) break
    const rect = part.getBoundingClientRect()
    const isVisible = rect.height > 0 && rect.top < window.innerHeight && rect.bottom > 0
    if (!isVisible || !(part instanceof HTMLElement)) continue
    const column = isScrolling(part) ? findColumn(part) : null
    places.set(part, (column?.getBoundingClientRect() ?? rect)[startEdge])
    if (!column) parts.push(...part.children)
  }
  return places
}

/**
 * What scrolls moves as a whole, by as much as its column of text. To move the column inside it
 * would have the browser paint all of it first, far beyond what is in view.
 */
function isScrolling(part: HTMLElement): boolean {
  return ["auto", "scroll"].includes(getComputedStyle(part).overflowY)
}

function findColumn(scroller: HTMLElement): Element {
  let column: Element = scroller
  while (column.firstElementChild && column.clientWidth === scroller.clientWidth) {
    column = column.firstElementChild
  }
  return column
}

function slideFrom(before: Places, root: HTMLElement): void {
  const timing = readMotionTiming(root, "slow")
  if (timing.duration === 0) return
  // A slide that still goes on counts for where the parts were, not for where they go.
  for (const animation of root.getAnimations({ subtree: true })) {
    if (animation.id === ANIMATION_ID) animation.cancel()
  }
  const after = readPlaces(root)
  const distances = new Map<Element | null, number>()
  for (const [part, place] of after) {
    const distanceOfParent = distances.get(part.parentElement) ?? 0
    const distance = (before.get(part) ?? place + distanceOfParent) - place
    distances.set(part, distance)
    const own = distance - distanceOfParent
    if (Math.abs(own) < 1) continue
    part.animate({ transform: [`translateX(${own}px)`, "none"] }, { ...timing, id: ANIMATION_ID })
  }
}
