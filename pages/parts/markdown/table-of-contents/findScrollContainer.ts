/** The element whose scrolling moves the content: around it, or else inside it. */
export function findScrollContainer(element: Element): Element | null {
  // The nearest scrollable ancestor wins. The element itself is not tested.
  for (let parent = element.parentElement; parent; parent = parent.parentElement) {
    if (isScrollable(parent)) return parent
  }
  return findScrollableDescendant(element)
}

/**
 * Goes depth first in the order of the document and stops at the first match.
 */
function findScrollableDescendant(element: Element): Element | null {
  for (const child of element.children) {
    if (!(child instanceof HTMLElement)) continue
    const found = isScrollable(child) ? child : findScrollableDescendant(child)
    if (found) return found
  }
  return null
}

/**
 * The style alone decides, so a box counts even while its content is too short to scroll.
 */
function isScrollable(element: Element): boolean {
  const { overflowY } = getComputedStyle(element)
  return overflowY === "auto" || overflowY === "scroll"
}
