/** The element that scrolls `element`, if there is one. */
export function getScrollParent(element: Element | null | undefined): Element | null {
  for (let parent = element?.parentElement; parent; parent = parent.parentElement) {
    const { overflow, overflowY } = getComputedStyle(parent)
    if ([overflow, overflowY].some((value) => value === "auto" || value === "scroll")) return parent
  }
  return null
}
