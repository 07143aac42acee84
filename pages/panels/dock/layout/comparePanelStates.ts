import type { PanelPaneAtEdge } from "./besidePrimary.ts"
import { otherSide, paneEdge } from "./edges.ts"
import { findParentSplit, findTabGroup, hasNode, type PanelSplitSide } from "./findInLayout.ts"
import type { PanelLayoutNode } from "./PanelLayoutNode.ts"
import type { PanelState } from "./PanelState.ts"

/** Whether both layouts are drawn with the same panes in the same places, whatever their tabs. */
export function hasSameShape(a: PanelLayoutNode, b: PanelLayoutNode): boolean {
  if (a === b) return true
  if (a.kind !== b.kind || a.id !== b.id) return false
  if (a.kind !== "split" || b.kind !== "split") return true
  return (
    a.direction === b.direction &&
    a.ratio === b.ratio &&
    hasSameShape(a.first, b.first) &&
    hasSameShape(a.second, b.second)
  )
}

/** The pane that one new tab has brought, and the edge from which it comes. */
export function findOpenedPane(previous: PanelState, next: PanelState): PanelPaneAtEdge | null {
  const tabId = onlyTabMissingIn(previous, next)
  const group = tabId === null ? null : findTabGroup(next.root, tabId)
  if (!group || hasNode(previous.root, group.id)) return null
  const parent = findParentSplit(next.root, group.id)
  if (!parent || hasNode(previous.root, parent.split.id)) return null
  return hasNode(previous.root, survivorOf(parent).id)
    ? { nodeId: group.id, edge: paneEdge(parent.split, parent.side) }
    : null
}

/** The split that went with the last tab of one of its panes. */
export function findClosingSplit(previous: PanelState, next: PanelState): PanelSplitSide | null {
  const tabId = onlyTabMissingIn(next, previous)
  const group = tabId === null ? null : findTabGroup(previous.root, tabId)
  if (!group || hasNode(next.root, group.id)) return null
  const closing = findParentSplit(previous.root, group.id)
  return closing && hasNode(next.root, survivorOf(closing).id) ? closing : null
}

/** The layout with the closed pane once more, while it leaves at its old edge. */
export function layoutWithClosingSplit(
  root: PanelLayoutNode,
  closing: PanelSplitSide
): PanelLayoutNode {
  const withPane = (node: PanelLayoutNode): PanelLayoutNode => {
    if (node.id === survivorOf(closing).id) {
      return { ...closing.split, [otherSide(closing.side)]: node }
    }
    if (node.kind !== "split") return node
    return { ...node, first: withPane(node.first), second: withPane(node.second) }
  }
  return withPane(root)
}

function survivorOf({ split, side }: PanelSplitSide): PanelLayoutNode {
  return split[otherSide(side)]
}

function onlyTabMissingIn(state: PanelState, other: PanelState): string | null {
  const missing = [...other.tabs.keys()].filter((tabId) => !state.tabs.has(tabId))
  return missing.length === 1 ? missing[0]! : null
}
