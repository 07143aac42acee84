/*
 * Wraps a whole element as one sidecar in a raw node, for drawings that no other reader takes.
 */
import {
  getAttr,
  getChild,
  type PartPath,
  withoutUndefined,
  type XmlNode
} from "../../../office-files/index.ts"
import type { SidecarIdFactory } from "../origin/RawSidecar.ts"
import { sidecarOf } from "../origin/rawSidecars.ts"
import { parsePlaceholderChild } from "./parsePlaceholder.ts"
import type { SourceRawNode } from "./ShapeNode.ts"

/** Keeps a drawing whole. Its id and placeholder are still read, since others refer to them. */
export function parseRawShapeNode(
  name: string,
  node: XmlNode,
  partPath: PartPath,
  nextId: SidecarIdFactory,
  orderingSlot: number
): SourceRawNode {
  // The first of these that exists is used. An element with none of them gets no id and no
  // placeholder, and is addressed by its part and slot alone.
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
