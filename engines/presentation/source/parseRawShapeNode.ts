/*
 * Builds the node for a drawing that is kept as raw XML, with just enough read from it to be found
 * again. The XML itself is converted only when the sidecar's `node` is asked for.
 */
import type { PartPath } from "../package/PackageGraph.ts"
import { withoutUndefined } from "../withoutUndefined.ts"
import { getAttr, getChild } from "../xml/readXml.ts"
import type { XmlNode } from "../xml/XmlElement.ts"
import { parsePlaceholderChild } from "./parsePlaceholder.ts"
import type { SidecarIdFactory } from "./RawSidecar.ts"
import { sidecarOf } from "./rawSidecars.ts"
import type { SourceRawNode } from "./ShapeNode.ts"

/** Keeps a drawing whole. Its id and placeholder are still read, since others refer to them. */
export function parseRawShapeNode(
  name: string,
  node: XmlNode,
  partPath: PartPath,
  nextId: SidecarIdFactory,
  orderingSlot: number
): SourceRawNode {
  // A drawing with none of these three has neither an id nor a placeholder to read.
  const properties =
    getChild(node, "nvSpPr") ?? getChild(node, "nvPicPr") ?? getChild(node, "nvGraphicFramePr")
  const nodeId = getAttr(getChild(properties, "cNvPr"), "id")
  return withoutUndefined({
    kind: "raw" as const,
    handle: withoutUndefined({ partPath, nodeId, orderingSlot }),
    nodeId,
    placeholder: parsePlaceholderChild(getChild(properties, "nvPr")),
    raw: sidecarOf(name, node, nextId)
  })
}
