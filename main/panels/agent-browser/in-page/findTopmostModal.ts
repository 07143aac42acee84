import { attributeOf, composedChildren, hasAttribute, matches, tagOf } from "./dom.ts"
import type { PageSight } from "./PageSight.ts"

const MAX_VISITED_NODES = 100_000

/** How surely an element keeps the user from all around it: 2 when the browser itself sees to it. */
export function modalTier(element: Element, sight: PageSight): 0 | 1 | 2 {
  if (sight.isHidden(element)) return 0
  if (tagOf(element) === "dialog") {
    return hasAttribute(element, "open") && matches(element, ":modal") ? 2 : 0
  }
  const role = attributeOf(element, "role")?.toLowerCase() ?? ""
  const isModal = attributeOf(element, "aria-modal") === "true"
  return isModal && ["dialog", "alertdialog"].includes(role) ? 1 : 0
}

/** The dialog that the user has to answer first: of several, the one that opened over the others. */
export function findTopmostModal(start: Element, sight: PageSight): Element | null {
  const found: (Element | null)[] = [null, null, null]
  const open: Iterator<Node>[] = [[start].values()]
  for (let visited = 0; open.length > 0 && visited < MAX_VISITED_NODES;) {
    const { done, value: node } = open.at(-1)!.next()
    if (done) open.pop()
    if (done || !(node instanceof Element)) continue
    visited++
    if (sight.isSkipped(node)) continue
    found[modalTier(node, sight)] = node
    open.push(composedChildren(node)[Symbol.iterator]())
  }
  return found[2] ?? found[1] ?? null
}
