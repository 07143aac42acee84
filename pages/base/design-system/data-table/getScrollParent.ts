const SCROLLABLE_OVERFLOW = /^(?:auto|scroll|overlay)$/

/** The nearest element around a node that scrolls up and down. */
export function getScrollParent(node: Node): HTMLElement | null {
  for (let parent = node.parentElement; parent; parent = parent.parentElement) {
    const isScrollAreaViewport = parent.hasAttribute("data-radix-scroll-area-viewport")
    if (isScrollAreaViewport || SCROLLABLE_OVERFLOW.test(getComputedStyle(parent).overflowY)) {
      return parent
    }
  }
  return null
}
