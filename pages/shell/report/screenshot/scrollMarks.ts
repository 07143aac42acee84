const SCROLL_ATTRIBUTE = "data-report-scroll"

/** A clone forgets how far something was scrolled, unless it says so itself. Gives the function that removes the marks. */
export function markScrolledElements(root: Element): () => void {
  const marked = [...root.querySelectorAll("*")].filter(
    ({ scrollTop, scrollLeft }) => scrollTop !== 0 || scrollLeft !== 0
  )
  for (const element of marked) {
    const { scrollLeft, scrollTop } = element
    element.setAttribute(SCROLL_ATTRIBUTE, `${Math.round(scrollLeft)} ${Math.round(scrollTop)}`)
  }
  return () => {
    for (const element of marked) element.removeAttribute(SCROLL_ATTRIBUTE)
  }
}

/** Moves what was scrolled to where it was seen. */
export function restoreScrollPositions(clone: ParentNode): void {
  for (const element of clone.querySelectorAll(`[${SCROLL_ATTRIBUTE}]`)) {
    const [left = 0, top = 0] = element.getAttribute(SCROLL_ATTRIBUTE)!.split(" ").map(Number)
    element.removeAttribute(SCROLL_ATTRIBUTE)
    for (const child of element.children) {
      if (!(child instanceof HTMLElement)) continue
      const { transform } = child.style
      const own = transform && transform !== "none" ? ` ${transform}` : ""
      child.style.transform = `translate(${-left}px, ${-top}px)${own}`
    }
  }
}
