/*
 * Follows the branch of a layout tree that holds the primary node and reports what lies on the
 * other side of each split. Both walks rely on the primary node being in the tree once, and end
 * when they reach a leaf.
 */
import { otherSide, paneEdge, type PanelEdge } from "./edges.ts"
import { hasNode, listGroups } from "./findInLayout.ts"
import {
  PANEL_PRIMARY_NODE_ID,
  type PanelGroup,
  type PanelLayoutNode,
  type PanelSide,
  type PanelSplit
} from "./PanelLayoutNode.ts"

export interface PanelPaneAtEdge {
  readonly nodeId: string
  readonly edge: PanelEdge
}

/** The groups at one edge of the primary node, the nearest first. */
export function listGroupsBesidePrimary(
  root: PanelLayoutNode,
  edge: PanelEdge
): readonly PanelGroup[] {
  if (root.kind !== "split") return []
  const side = primarySide(root)
  const nearer = listGroupsBesidePrimary(root[side], edge)
  const isAtEdge = paneEdge(root, otherSide(side)) === edge
  // Deeper splits lie closer to the primary node, so their groups come before those of this
  // split's other pane.
  return isAtEdge ? [...nearer, ...listGroups(root[otherSide(side)])] : nearer
}

/** What surrounds the primary node, the outermost first. */
export function panesBesidePrimary(root: PanelLayoutNode): readonly PanelPaneAtEdge[] {
  if (root.kind !== "split") return []
  const side = otherSide(primarySide(root))
  const pane = { nodeId: root[side].id, edge: paneEdge(root, side) }
  return [pane, ...panesBesidePrimary(root[otherSide(side)])]
}

function primarySide(split: PanelSplit): PanelSide {
  return hasNode(split.first, PANEL_PRIMARY_NODE_ID) ? "first" : "second"
}
