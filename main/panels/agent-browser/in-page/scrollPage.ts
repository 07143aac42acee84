/*
 * Scrolls the page, or a part of it, by a multiple of its visible size and reports where that
 * leaves it. The scroller is picked first, for the asked axis alone, and the figures returned are
 * that scroller's own, even when it is a part inside the page.
 */
import { composedParent, elementAt, pageRoot } from "./dom.ts"
import { staleRef, type PageAnswer, type ScrollPayload } from "./messages.ts"
import { findPageStore, findReferenced } from "./PageStore.ts"

export interface Scrolled {
  /** How far the page stands from its start, and how far that can be: in pixels. */
  readonly scroll: {
    readonly x: number
    readonly y: number
    readonly maxX: number
    readonly maxY: number
  }
}

export function scrollPage({ target, direction, pages }: ScrollPayload): PageAnswer<Scrolled> {
  const start = target === undefined ? null : findReferenced(findPageStore(), target)
  if (start === undefined) return staleRef
  const isAcross = direction === "left" || direction === "right"
  const scroller = findScroller(start, isAcross)
  // Half a page up in a scroller 800 pixels high makes this -0.5, and top -400.
  const distance = pages * (direction === "up" || direction === "left" ? -1 : 1)
  scroller.scrollBy({
    left: isAcross ? distance * scroller.clientWidth : 0,
    top: isAcross ? 0 : distance * scroller.clientHeight,
    behavior: "instant"
  })
  // Read after the scroll, which is instant, so the offsets are already the new ones.
  const { scrollLeft, scrollTop, scrollWidth, scrollHeight, clientWidth, clientHeight } = scroller
  return {
    status: "ok",
    scroll: {
      // From right to left a page begins at 0 and goes on below it.
      x: Math.round(Math.abs(scrollLeft)),
      y: Math.round(Math.abs(scrollTop)),
      maxX: Math.max(0, scrollWidth - clientWidth),
      maxY: Math.max(0, scrollHeight - clientHeight)
    }
  }
}

/** Many pages stand still, and a part in their middle scrolls. */
function findScroller(start: Element | null, isAcross: boolean): Element {
  const page = Reflect.get(Document.prototype, "scrollingElement", document) ?? pageRoot()
  if (!start && hasMore(page, isAcross)) return page
  // A target is searched from itself outwards. Without one, the middle of the window is tried once
  // the page has no overflow along the axis.
  let element = start ?? elementAt(innerWidth / 2, innerHeight / 2)
  while (element && element !== page) {
    const { overflowX, overflowY } = getComputedStyle(element)
    const canScroll = /auto|scroll/.test(isAcross ? overflowX : overflowY)
    if (canScroll && hasMore(element, isAcross)) return element
    element = composedParent(element)
  }
  return page
}

/**
 * Tells of overflow, not of room left: a part already at its end is still picked, and then stays
 * where it is.
 */
const hasMore = (element: Element, isAcross: boolean): boolean =>
  isAcross ? element.scrollWidth > element.clientWidth : element.scrollHeight > element.clientHeight
