import {
  type ChildInOrder,
  childKeys,
  childrenInOrder,
  childrenNamed,
  elementKeys,
  localName,
  type OrderedXml,
  type PartPath,
  qualifiedChildKey,
  type XmlNode
} from "../../../office-files/index.ts"
import type { SidecarIdFactory } from "../origin/RawSidecar.ts"
import { parseAlternateContent } from "./alternateContent.ts"
import { parseGraphicFrame } from "./parseGraphicFrame.ts"
import { parseConnector, parseGroup, parseImage, parseShape } from "./parseNodes.ts"
import { parseRawShapeNode } from "./parseRawShapeNode.ts"
import type { ShapeNode } from "./ShapeNode.ts"
import { withReadOnlyUnaddressableText } from "./withReadOnlyUnaddressableText.ts"

/**
 * The drawings of an "spTree" or "grpSp", the lowest first. `ordered` is the same element's content in order;
 * without it drawings of one kind stand together.
 */
export function parseShapeTree(
  container: XmlNode | undefined,
  partPath: PartPath,
  nextId: SidecarIdFactory,
  ordered?: OrderedXml
): readonly ShapeNode[] {
  return withReadOnlyUnaddressableText(parseContainerNodes(container, partPath, nextId, ordered))
}

/** As `parseShapeTree`, for a group whose tree is still being read. */
export function parseContainerNodes(
  container: XmlNode | undefined,
  partPath: PartPath,
  nextId: SidecarIdFactory,
  ordered: OrderedXml | undefined
): ShapeNode[] {
  const propertyKeys = getShapeTreeContainerPropertyKeys(container)
  const slots = firstSlots(container, propertyKeys)
  const nodes: ShapeNode[] = []
  for (const { name, node, ordered: content } of childrenInOrder(container, ordered)) {
    if (propertyKeys.has(name)) continue
    const slot = slots.get(name)!
    slots.set(name, slot + 1)
    if (localName(name) === "AlternateContent")
      // There may be more of them than a call takes arguments.
      for (const parsed of parseAlternateContent(node, partPath, nextId, slot)) nodes.push(parsed)
    else nodes.push(parseShapeTreeNode(localName(name), node, content, partPath, nextId, slot))
  }
  return nodes
}

export function parseShapeTreeNode(
  name: string,
  node: XmlNode,
  ordered: ChildInOrder["ordered"],
  partPath: PartPath,
  nextId: SidecarIdFactory,
  orderingSlot: number
): ShapeNode {
  const place = { partPath, nextId, orderingSlot }
  switch (name) {
    case "sp":
      return parseShape(node, ordered, place)
    case "pic":
      return parseImage(node, ordered, place)
    case "cxnSp":
      return parseConnector(node, ordered, place)
    case "grpSp":
      return parseGroup(node, ordered, place)
    case "graphicFrame":
      return parseGraphicFrame(node, ordered, place)
    default:
      return parseRawShapeNode(`p:${name}`, node, partPath, nextId, orderingSlot)
  }
}

/** The children that describe the container itself. */
export function getShapeTreeContainerPropertyKeys(
  container: XmlNode | undefined
): ReadonlySet<string> {
  const prefix = shapeTreeContainerPrefix(container)
  if (prefix === undefined) return new Set()
  return new Set(
    ["nvGrpSpPr", "grpSpPr"].flatMap((name) => qualifiedChildKey(container, prefix, name) ?? [])
  )
}

/** The prefix that the container's own properties have; "" for none. */
export function shapeTreeContainerPrefix(container: XmlNode | undefined): string | undefined {
  const keys = childKeys(container, "grpSpPr")
  const key =
    keys.find((key) => key === "p:grpSpPr") ??
    keys.find((key) => key === "grpSpPr") ??
    (keys.length === 1 ? keys[0] : undefined)
  return key?.slice(0, Math.max(0, key.indexOf(":")))
}

/**
 * Slots count the children name by name, not in drawing order: an editor finds a shape without an id that way
 * in a tree that knows no other order.
 */
function firstSlots(
  container: XmlNode | undefined,
  propertyKeys: ReadonlySet<string>
): Map<string, number> {
  const slots = new Map<string, number>()
  let slot = 0
  for (const name of elementKeys(container)) {
    if (propertyKeys.has(name)) continue
    slots.set(name, slot)
    slot += childrenNamed(container, name).length
  }
  return slots
}
