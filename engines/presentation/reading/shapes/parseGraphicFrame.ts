/*
 * Turns one graphic frame into a table, chart, diagram or raw node by what its graphic data holds.
 * The checks run in a fixed order: a table child first, then the relationship id of a chart, then
 * the data relationship id of a diagram. A frame that passes none of them goes whole to the raw
 * parser.
 */
import {
  getAttr,
  getChild,
  getNamespacedAttr,
  navigateOrdered,
  type OrderedXml,
  withoutUndefined,
  type XmlNode
} from "../../../office-files/index.ts"
import { collectUnknownSidecars, listed } from "../origin/rawSidecars.ts"
import { parseTransform } from "../paint/parseTransform.ts"
import { collectPropertySidecars } from "./drawingSidecars.ts"
import { identityOf, type DrawingPlace } from "./parseNodes.ts"
import { parsePlaceholderChild } from "./parsePlaceholder.ts"
import { parseRawShapeNode } from "./parseRawShapeNode.ts"
import { parseTable } from "./parseTable.ts"
import type { SourceChart, SourceRawNode, SourceSmartArt, SourceTable } from "./ShapeNode.ts"

/** A table, a chart or a diagram; a frame with anything else is kept whole. */
export function parseGraphicFrame(
  node: XmlNode,
  ordered: OrderedXml | undefined,
  place: DrawingPlace
): SourceTable | SourceChart | SourceSmartArt | SourceRawNode {
  const { partPath, nextId, orderingSlot } = place
  const nonVisual = getChild(node, "nvGraphicFramePr")
  const data = getChild(getChild(node, "graphic"), "graphicData")
  const identity = identityOf(nonVisual, place)
  // A function, so that its collectors take no ids from `nextId` for a frame that ends up raw,
  // whose whole copy holds those children anyway.
  const common = () =>
    withoutUndefined({
      ...identity,
      placeholder: parsePlaceholderChild(getChild(nonVisual, "nvPr")),
      transform: parseTransform(node),
      rawSidecars: listed(
        collectUnknownSidecars(node, FRAME_CHILDREN, nextId),
        collectPropertySidecars(nonVisual, undefined, nextId)
      )
    })
  const table = getChild(data, "tbl")
  if (table !== undefined) {
    const orderedTable = navigateOrdered(ordered, ["graphic", "graphicData", "tbl"])
    // Texts in the cells are addressed through the frame's id, as a table has none of its own.
    const owner = { ...place, nodeId: identity.nodeId }
    return { kind: "table", ...common(), table: parseTable(table, orderedTable, owner) }
  }
  // Newer kinds of charts have an element of that name too, but of another namespace.
  const chartRelationshipId = getAttr(data, "uri")?.endsWith("/chart")
    ? getNamespacedAttr(getChild(data, "chart"), "id")
    : undefined
  if (chartRelationshipId !== undefined) return { kind: "chart", ...common(), chartRelationshipId }
  const dataRelationshipId = getNamespacedAttr(getChild(data, "relIds"), "dm")
  if (dataRelationshipId !== undefined) return { kind: "smartArt", ...common(), dataRelationshipId }
  // A chart or diagram without its relationship id comes here too.
  return parseRawShapeNode("p:graphicFrame", node, partPath, nextId, orderingSlot)
}

/**
 * The transform is a direct child here, while shapes have it within "spPr".
 */
const FRAME_CHILDREN = new Set(["nvGraphicFramePr", "xfrm", "graphic"])
