import { localName, type RawXmlNode } from "../../../../office-files/index.ts"
import type { SourceTransform } from "../../paint/SourceTransform.ts"
import { placeOnSlide } from "../../shapes/placeOnSlide.ts"
import type { ChildTransform, ShapeNode, SourceShape } from "../../shapes/ShapeNode.ts"

/**
 * A shape of a diagram's drawing as shapes of the slide. Its text has a place of its own there, so it becomes a
 * box over the shape.
 */
export function placeDiagramNode(
  node: ShapeNode,
  space: ChildTransform,
  frame: SourceTransform
): ShapeNode[] {
  if (!("transform" in node) || !node.transform) return [node]
  const placed = { ...node, transform: placeOnSlide(node.transform, space, frame) }
  const textPlace = node.kind === "shape" && node.textBody && textTransform(node, node.transform)
  if (placed.kind !== "shape" || !textPlace) return [placed]
  const { textBody, ...shape } = placed
  const { fontRef } = placed.style ?? {}
  const textBox: SourceShape = {
    kind: "shape",
    transform: placeOnSlide(textPlace, space, frame),
    ...(fontRef && { style: { fontRef } }),
    ...(textBody && { textBody })
  }
  return [shape, textBox]
}

function textTransform(
  { rawSidecars = [] }: SourceShape,
  shape: SourceTransform
): SourceTransform | undefined {
  const element = rawSidecars.find(({ node }) => localName(node.name) === "txXfrm")?.node
  const offset = childOf(element, "off")
  const extent = childOf(element, "ext")
  const [offsetX, offsetY] = [numberOf(offset, "x"), numberOf(offset, "y")]
  const [width, height] = [numberOf(extent, "cx"), numberOf(extent, "cy")]
  if (![offsetX, offsetY, width, height].every(Number.isFinite)) return undefined
  // It says how the text is turned back within a turned shape.
  const rotation = (shape.rotation ?? 0) + (numberOf(element, "rot") || 0)
  return { offsetX, offsetY, width, height, rotation }
}

function childOf(parent: RawXmlNode | undefined, name: string): RawXmlNode | undefined {
  return parent?.children?.find((child) => localName(child.name) === name)
}

function numberOf(element: RawXmlNode | undefined, name: string): number {
  return Number(element?.attributes?.[name])
}
