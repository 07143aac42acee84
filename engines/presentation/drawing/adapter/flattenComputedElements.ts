/*
 * Lists elements together with everything nested in them, as one flat array. Hidden elements are
 * listed as well, since nothing here tests for them.
 */
import type { ComputedElement } from "../../reading/computed/ComputedView.ts"

/** Each element before those inside it, in drawing order. */
export function flattenComputedElements(elements: readonly ComputedElement[]): ComputedElement[] {
  // A group G holding A and B, followed by C, gives G, A, B, C.
  return elements.flatMap((element) => [element, ...flattenComputedElements(childrenOf(element))])
}

/**
 * Of a diagram, only the shapes in its drawing count, not its textBoxes.
 */
function childrenOf(element: ComputedElement): readonly ComputedElement[] {
  if (element.kind === "group") return element.children
  return element.kind === "smartArt" ? (element.diagramDrawing?.children ?? []) : []
}
