import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { clampSplitRatio } from "../layout/edges.ts"
import {
  PANEL_PRIMARY_NODE_ID,
  primaryNode,
  type PanelGroup,
  type PanelLayoutNode
} from "../layout/PanelLayoutNode.ts"

/**
 * Reads what is left of a stored layout. `placed` collects the tabs that stand in a group already:
 * one that is named twice stays where it was met first.
 */
export function parseLayout(
  value: unknown,
  tabIds: ReadonlySet<string>,
  placed: Set<string>
): PanelLayoutNode | null {
  if (!isRecord(value)) return null
  const { kind, id, direction, ratio } = value
  if (kind === "primary") return id === PANEL_PRIMARY_NODE_ID ? primaryNode : null
  if (kind === "group") return parseGroup(value, tabIds, placed)
  if (kind !== "split" || typeof id !== "string" || typeof ratio !== "number") return null
  if (direction !== "horizontal" && direction !== "vertical") return null
  const first = parseLayout(value.first, tabIds, placed)
  const second = parseLayout(value.second, tabIds, placed)
  if (!first || !second) return first ?? second
  return { kind, id, direction, ratio: clampSplitRatio(ratio), first, second }
}

export function parseGroup(
  { id, tabIds: stored, activeTabId }: Readonly<Record<string, unknown>>,
  known: ReadonlySet<string>,
  placed: Set<string>
): PanelGroup | null {
  if (typeof id !== "string" || !Array.isArray(stored) || typeof activeTabId !== "string") {
    return null
  }
  const tabIds = stored.filter((tabId): tabId is string => {
    if (!known.has(tabId) || placed.has(tabId)) return false
    placed.add(tabId)
    return true
  })
  const [first] = tabIds
  if (first === undefined) return null
  return {
    kind: "group",
    id,
    tabIds,
    activeTabId: tabIds.includes(activeTabId) ? activeTabId : first
  }
}

/** Gives a group or split whose id was met before an id of its own; the first one keeps it. */
export function withUniqueNodeIds(
  root: PanelLayoutNode,
  met = new Set<string>([PANEL_PRIMARY_NODE_ID])
): PanelLayoutNode {
  if (root.kind === "primary") return root
  const id = met.has(root.id) ? crypto.randomUUID() : root.id
  met.add(id)
  if (root.kind === "group") return id === root.id ? root : { ...root, id }
  return {
    ...root,
    id,
    first: withUniqueNodeIds(root.first, met),
    second: withUniqueNodeIds(root.second, met)
  }
}
