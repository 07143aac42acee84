export type PaintTarget = "text" | "fill" | "outline"

/** What of a drawn element carries its colour, and in which attribute. */
export interface PaintedNode {
  readonly node: Element
  readonly attribute: "fill" | "stroke"
}

export function paintedNodes(element: Element, target: PaintTarget): readonly PaintedNode[] {
  if (target === "text") {
    return Array.from(element.querySelectorAll("text, tspan, line"), (node) => ({
      node,
      // Lines under and through letters.
      attribute: node.localName === "line" ? "stroke" : "fill"
    }))
  }
  const outline = target === "outline" ? ownNode(element, "data-outline") : undefined
  const node = outline ?? ownNode(element, "data-geometry") ?? firstPlainChild(element)
  return node ? [{ node, attribute: target === "fill" ? "fill" : "stroke" }] : []
}

/** Not one of an element inside the group. */
const ownNode = (element: Element, mark: string): Element | undefined =>
  [...element.querySelectorAll(`[${mark}]`)].find(
    (node) => node.closest("[data-element]") === element
  )

const firstPlainChild = (element: Element): Element | undefined =>
  [...element.children].find(({ localName }) => !["text", "defs", "line"].includes(localName))
