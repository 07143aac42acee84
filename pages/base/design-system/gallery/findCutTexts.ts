export interface CutText {
  /** The way to its element, by the numbers of children. */
  readonly place: string
  readonly text: string
  readonly fault: "is cut" | "lies over another text"
}

/** What somebody sees on this page. */
export function findCutTexts(): readonly CutText[] {
  /** Text that somebody can see, with the boxes of its lines. */
  const texts: { element: Element; text: string; boxes: DOMRect[] }[] = []
  const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)
  for (let node = walker.nextNode(); node; node = walker.nextNode()) {
    const element = node.parentElement
    const text = node.nodeValue?.trim() ?? ""
    if (!element || text === "" || !element.checkVisibility({ opacityProperty: true })) continue
    const range = document.createRange()
    range.selectNodeContents(node)
    const boxes = [...range.getClientRects()].filter(({ width, height }) => width > 1 && height > 1)
    if (boxes.length > 0) texts.push({ element, text, boxes })
  }
  const found: CutText[] = []
  for (const [index, { element, text, boxes }] of texts.entries()) {
    if (isCut(element, boxes)) found.push({ place: placeOf(element), text, fault: "is cut" })
    // Texts that lie over each other stand near each other in the page.
    const isOver = texts
      .slice(index + 1, index + 12)
      .some((other) =>
        other.boxes.some((one) =>
          boxes.some(
            (own) =>
              Math.min(own.right, one.right) - Math.max(own.left, one.left) > 3 &&
              Math.min(own.bottom, one.bottom) - Math.max(own.top, one.top) > 5
          )
        )
      )
    if (isOver) found.push({ place: placeOf(element), text, fault: "lies over another text" })
  }
  return found
}

function placeOf(element: Element): string {
  const steps: number[] = []
  for (let at: Element | null = element; at?.parentElement; at = at.parentElement) {
    steps.unshift([...at.parentElement.children].indexOf(at))
  }
  return steps.join(".")
}

/** How far a text goes beyond what hides it. */
function isCut(element: Element, boxes: readonly DOMRect[]): boolean {
  for (let at: Element | null = element; at; at = at.parentElement) {
    const { overflowX, position } = getComputedStyle(at)
    if (overflowX === "hidden" || overflowX === "clip") {
      const { left, right, width } = at.getBoundingClientRect()
      // Only for screen readers.
      if (width <= 1) return false
      return boxes.some((box) => box.left < left - 1 || box.right > right + 1)
    }
    if (overflowX === "auto" || overflowX === "scroll" || position === "fixed") return false
  }
  return false
}
