/*
 * Answers questions about a layout tree without changing it. Group lookups go through one
 * depth-first list, so where several groups match, the first in reading order wins. Questions
 * about splits and ids walk the tree themselves. A search for a single group or split that finds
 * nothing gives null or undefined instead of throwing.
 */
import { edgeDirection, edgeSide, otherSide, type PanelEdge } from "./edges.ts"
import type { PanelGroup, PanelLayoutNode, PanelSide, PanelSplit } from "./PanelLayoutNode.ts"

/** From first to second, as they are read. */
export function listGroups(root: PanelLayoutNode): readonly PanelGroup[] {
  const groups: PanelGroup[] = []
  const visit = (node: PanelLayoutNode): void => {
    // The primary is a leaf as well, but it holds no tabs and is left out.
    if (node.kind === "group") groups.push(node)
    if (node.kind !== "split") return
    visit(node.first)
    visit(node.second)
  }
  visit(root)
  return groups
}

/** By the id of each tab the group in which it stands. */
export function groupsByTab(root: PanelLayoutNode): ReadonlyMap<string, PanelGroup> {
  return new Map(listGroups(root).flatMap((group) => group.tabIds.map((id) => [id, group])))
}

/**
 * Undefined when the layout has no groups, as with the primary alone.
 */
export function firstGroup(root: PanelLayoutNode): PanelGroup | undefined {
  return listGroups(root)[0]
}

export function findTabGroup(root: PanelLayoutNode, tabId: string): PanelGroup | null {
  return listGroups(root).find((group) => group.tabIds.includes(tabId)) ?? null
}

export function findPanelGroup(root: PanelLayoutNode, groupId: string): PanelGroup | null {
  return listGroups(root).find((group) => group.id === groupId) ?? null
}

/**
 * Looks at splits and the primary too, not just at groups.
 */
export function hasNode(node: PanelLayoutNode, id: string): boolean {
  if (node.id === id) return true
  return node.kind === "split" && (hasNode(node.first, id) || hasNode(node.second, id))
}

export function countPrimaryNodes(root: PanelLayoutNode): number {
  if (root.kind === "split") return countPrimaryNodes(root.first) + countPrimaryNodes(root.second)
  return root.kind === "primary" ? 1 : 0
}

export function collectTabIds(root: PanelLayoutNode): ReadonlySet<string> {
  return new Set(listGroups(root).flatMap((group) => group.tabIds))
}

export interface PanelSplitSide {
  readonly split: PanelSplit
  readonly side: PanelSide
}

/**
 * The root itself has no parent, so its own id gives null.
 */
export function findParentSplit(root: PanelLayoutNode, nodeId: string): PanelSplitSide | null {
  if (root.kind !== "split") return null
  if (root.first.id === nodeId) return { split: root, side: "first" }
  if (root.second.id === nodeId) return { split: root, side: "second" }
  return findParentSplit(root.first, nodeId) ?? findParentSplit(root.second, nodeId)
}

/**
 * The split that has the group on the side of `edge` and the target node on the other one.
 * `direct` asks for the two themselves there, with nothing between.
 */
export function findSplitAtEdge(
  root: PanelLayoutNode,
  groupId: string,
  targetNodeId: string,
  edge: PanelEdge,
  { direct = false }: { readonly direct?: boolean } = {}
): PanelSplit | null {
  if (root.kind !== "split") return null
  // For "right", the group must be on the second side and the target on the first.
  const atEdge = root[edgeSide(edge)]
  const beyond = root[otherSide(edgeSide(edge))]
  const isBetween = direct
    ? atEdge.id === groupId && beyond.id === targetNodeId
    : hasNode(atEdge, groupId) && hasNode(beyond, targetNodeId)
  // The direction has to be checked as well, because "left" and "top" both mean the first side.
  // The outermost match wins, since the root is tested before its children: in ((P | a) | b), the
  // split with b right of P is the outer one. With `direct` it does not match, because its first
  // side is the inner split and not P.
  if (root.direction === edgeDirection(edge) && isBetween) return root
  return (
    findSplitAtEdge(root.first, groupId, targetNodeId, edge, { direct }) ??
    findSplitAtEdge(root.second, groupId, targetNodeId, edge, { direct })
  )
}
