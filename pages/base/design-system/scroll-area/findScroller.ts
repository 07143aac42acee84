/** The nearest element around a part of the page in which it scrolls, or else the part itself. */
export function findScroller(part: Element): Element {
  for (let element: Element | null = part; element; element = element.parentElement) {
    const { overflowY } = getComputedStyle(element)
    if (overflowY === "auto" || overflowY === "scroll") return element
  }
  return part
}
