/*
 * Edits the tree of splits, tab groups and the primary node without touching the old tree. A
 * change travels down to its target, and the splits on the way back up are rebuilt. Where both
 * children come back as the same objects, the split itself is kept, so callers can tell by
 * identity that nothing changed. Removing a tab may take its group and the split around it away
 * too, while a drop wraps a node in a new split.
 */
import {
  clampSplitRatio,
  edgeDirection,
  edgeSide,
  edgeSplitRatio,
  NEW_PANEL_SIZE,
  type PanelEdge
} from "./edges.ts"
import type { PanelGroup, PanelLayoutNode, PanelPrimary, PanelSplit } from "./PanelLayoutNode.ts"

/** Changes the topmost node with that id. */
export function replaceNode(
  root: PanelLayoutNode,
  nodeId: string,
  change: (node: PanelLayoutNode) => PanelLayoutNode
): PanelLayoutNode {
  // The result of the change is not searched again, so the change may wrap the node in a split
  // that still contains it.
  if (root.id === nodeId) return change(root)
  return mapChildren(root, (child) => replaceNode(child, nodeId, change))
}

export function mapGroup(
  root: PanelLayoutNode,
  groupId: string,
  change: (group: PanelGroup) => PanelGroup
): PanelLayoutNode {
  if (root.kind === "group") return root.id === groupId ? change(root) : root
  return mapChildren(root, (child) => mapGroup(child, groupId, change))
}

/** The change may wrap the primary node in a split, which puts a pane beside it. */
export function replacePrimaryNode(
  root: PanelLayoutNode,
  change: (primary: PanelPrimary) => PanelLayoutNode
): PanelLayoutNode {
  if (root.kind === "primary") return change(root)
  return mapChildren(root, (child) => replacePrimaryNode(child, change))
}

export function resizeSplit(
  root: PanelLayoutNode,
  splitId: string,
  ratio: number
): PanelLayoutNode {
  // A pane that is not drawn has no size, and a fraction of it is no number.
  if (Number.isNaN(ratio)) return root
  // Ratios are compared after clamping: a ratio of 2 becomes 0.9, and a split that stands at 0.9
  // already stays the same object.
  return replaceNode(root, splitId, (node) => {
    const clamped = clampSplitRatio(ratio)
    return node.kind !== "split" || node.ratio === clamped ? node : { ...node, ratio: clamped }
  })
}

/** Gives nothing when the root was the tab's only group. */
export function removeTabNode(root: PanelLayoutNode, tabId: string): PanelLayoutNode | undefined {
  if (root.kind === "primary") return root
  if (root.kind === "group") {
    if (!root.tabIds.includes(tabId)) return root
    // An undefined result tells the split above that this pane is gone.
    return root.tabIds.length === 1 ? undefined : groupWithoutTab(root, tabId)
  }
  const first = removeTabNode(root.first, tabId)
  const second = removeTabNode(root.second, tabId)
  // A split with one side left gives way to that side, and its id and ratio go with it. The
  // primary is kept, so a tree that contains it gives a node back.
  if (!first || !second) return first ?? second
  return withChildren(root, first, second)
}

export function groupWithoutTab(group: PanelGroup, tabId: string): PanelGroup {
  const place = group.tabIds.indexOf(tabId)
  // Without this check, toSpliced(-1, 1) would take the last tab out.
  if (place === -1) return group
  // Closing b in a, b, c leaves a, c with c at place 1. Closing c leaves nothing at place 2, so b
  // is next.
  const tabIds = group.tabIds.toSpliced(place, 1)
  // What stood after the tab now stands in its place.
  const next = tabIds[place] ?? tabIds.at(-1)
  if (next === undefined) throw new Error("A panel group cannot be empty")
  return { ...group, tabIds, activeTabId: group.activeTabId === tabId ? next : group.activeTabId }
}

export function splitPrimaryForEdge(
  primary: PanelPrimary,
  group: PanelGroup,
  splitId: string,
  { edge, size = NEW_PANEL_SIZE[edge] }: { readonly edge: PanelEdge; readonly size?: number }
): PanelSplit {
  return createSplitForDrop(primary, group, { zone: edge, splitId, size })
}

export interface PanelDropSplit {
  readonly zone: PanelEdge
  readonly splitId: string
  readonly size?: number
}

export function createSplitForDrop(
  target: PanelLayoutNode,
  created: PanelLayoutNode,
  { zone, splitId, size = 0.5 }: PanelDropSplit
): PanelSplit {
  const isFirst = edgeSide(zone) === "first"
  // The ratio is the share of the first side: a pane of size 0.42 on the right gives 0.58, and on
  // the left 0.42.
  return {
    kind: "split",
    id: splitId,
    direction: edgeDirection(zone),
    ratio: edgeSplitRatio(zone, size),
    first: isFirst ? created : target,
    second: isFirst ? target : created
  }
}

function mapChildren(
  node: PanelLayoutNode,
  change: (child: PanelLayoutNode) => PanelLayoutNode
): PanelLayoutNode {
  return node.kind === "split" ? withChildren(node, change(node.first), change(node.second)) : node
}

function withChildren(
  split: PanelSplit,
  first: PanelLayoutNode,
  second: PanelLayoutNode
): PanelSplit {
  return first === split.first && second === split.second ? split : { ...split, first, second }
}
