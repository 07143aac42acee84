import { REPORT_UI_ATTRIBUTE } from "../typedText.ts"
import { isOffViewport } from "./isOffViewport.ts"

const BOX_ATTRIBUTE = "data-report-box"

export interface PictureFilter {
  /** Whether a picture of the window needs the node. */
  readonly isNeeded: (node: Node) => boolean
  /** Takes the marks off the page. */
  readonly unmark: () => void
}

/**
 * What is wholly out of sight stands in the picture as an empty box of its size, and many below each other as one:
 * a picture of a long chat takes no longer than one of a short chat, and everything keeps its place.
 */
export function createPictureFilter(): PictureFilter {
  /** Those that were looked at. Each is asked for by all of its children. */
  const outOfSight = new WeakMap<Element, boolean>()
  const isEmptyBox = (element: Element): boolean => {
    const known = outOfSight.get(element) ?? isOutOfSight(element)
    outOfSight.set(element, known)
    return known
  }
  const covered = new WeakSet<Element>()
  const marked: Element[] = []
  const mark = (first: Element): void => {
    let last = first
    let next = first.nextElementSibling
    while (next && isBelow(last, next) && isEmptyBox(next)) {
      covered.add(next)
      last = next
      next = next.nextElementSibling
    }
    const height = last.getBoundingClientRect().bottom - first.getBoundingClientRect().top
    first.setAttribute(BOX_ATTRIBUTE, `${height}px ${getComputedStyle(last).marginBottom}`)
    marked.push(first)
  }
  return {
    isNeeded(node) {
      const { parentElement } = node
      if (parentElement && isEmptyBox(parentElement)) return false
      if (!(node instanceof HTMLElement)) return true
      if (node.hasAttribute(REPORT_UI_ATTRIBUTE) || covered.has(node)) return false
      if (getComputedStyle(node).display === "none") return false
      if (isEmptyBox(node) && isInFlow(node)) mark(node)
      return true
    },
    unmark: () => marked.forEach((element) => element.removeAttribute(BOX_ATTRIBUTE))
  }
}

/** Lets empty boxes keep the place of what stood in them. */
export function restoreBoxes(clone: ParentNode): void {
  for (const box of clone.querySelectorAll<HTMLElement>(`[${BOX_ATTRIBUTE}]`)) {
    const [height = "", marginBottom = ""] = box.getAttribute(BOX_ATTRIBUTE)!.split(" ")
    box.removeAttribute(BOX_ATTRIBUTE)
    const { style } = box
    Object.assign(style, { boxSizing: "border-box", height, minHeight: height, marginBottom })
  }
}

function isOutOfSight(element: Element): boolean {
  const { display, contentVisibility } = getComputedStyle(element)
  if (contentVisibility === "hidden") return true
  // Without its words, a part of a line would take no place.
  if (display === "inline" || display === "contents") return false
  const rect = element.getBoundingClientRect()
  // What has no size of its own may still hold something that floats in sight.
  return rect.width > 0 && rect.height > 0 && isOffViewport(rect)
}

const isInFlow = (element: Element): boolean =>
  ["static", "relative"].includes(getComputedStyle(element).position)

/** A grid has a place for each, also when they stand below each other. */
function isBelow(upper: Element, lower: Element): boolean {
  const [one, other] = [upper.getBoundingClientRect(), lower.getBoundingClientRect()]
  const isStacked = Math.abs(one.left - other.left) < 1 && other.top > one.bottom - 1
  const isInGrid = getComputedStyle(lower.parentElement!).display.includes("grid")
  return isStacked && !isInGrid && isInFlow(lower)
}
