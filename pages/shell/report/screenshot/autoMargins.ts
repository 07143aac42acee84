const MARGIN_ATTRIBUTE = "data-report-margin"

const sides = ["margin-top", "margin-right", "margin-bottom", "margin-left"] as const

export interface MarginMarks {
  readonly mark: (node: Node) => void
  /** Takes the marks off the page. */
  readonly unmark: () => void
}

/**
 * Notes which margins take whatever room there is. Asked for their lengths, the browser says 0 for some that it has
 * drawn otherwise, and what stood in the middle would stand at the side.
 */
export function createMarginMarks(): MarginMarks {
  const marked: Element[] = []
  return {
    mark(node) {
      // Editors take any change of theirs for somebody's typing.
      if (!(node instanceof HTMLElement) || node.isContentEditable) return
      const style = node.computedStyleMap()
      const open = sides.filter((side) => style.get(side)?.toString() === "auto")
      if (open.length === 0) return
      node.setAttribute(MARGIN_ATTRIBUTE, open.join(" "))
      marked.push(node)
    },
    unmark: () => marked.forEach((element) => element.removeAttribute(MARGIN_ATTRIBUTE))
  }
}

export function restoreMargins(clone: ParentNode): void {
  for (const element of clone.querySelectorAll<HTMLElement>(`[${MARGIN_ATTRIBUTE}]`)) {
    const { style } = element
    // It says the same once more, and later.
    style.removeProperty("margin-inline")
    for (const side of element.getAttribute(MARGIN_ATTRIBUTE)!.split(" ")) {
      style.setProperty(side, "auto")
    }
    element.removeAttribute(MARGIN_ATTRIBUTE)
  }
}
