import { withoutTextHandles } from "../text/textHandles.ts"
import type { ShapeNode } from "./ShapeNode.ts"

/**
 * Takes the handles off texts in groups that an editor couldn't find in the file: shapes without an id, and
 * those out of an alternate content.
 */
export function withReadOnlyUnaddressableGroupedText(
  nodes: readonly ShapeNode[]
): readonly ShapeNode[] {
  return nodes.map((node) => withAddressableText(node, false, false))
}

function withAddressableText(
  node: ShapeNode,
  isGrouped: boolean,
  isInsideAlternate: boolean
): ShapeNode {
  if (node.kind === "raw") return node
  const isAlternate =
    isInsideAlternate ||
    (node.rawSidecars ?? []).some(
      ({ node, orderingSlot }) => orderingSlot === undefined && node.name === "mc:AlternateContent"
    )
  if (node.kind === "group")
    return {
      ...node,
      children: node.children.map((child) => withAddressableText(child, true, isAlternate))
    }
  if (!isGrouped || node.kind !== "shape" || !node.textBody) return node
  if (node.nodeId !== undefined && !isAlternate) return node
  return { ...node, textBody: withoutTextHandles(node.textBody) }
}
