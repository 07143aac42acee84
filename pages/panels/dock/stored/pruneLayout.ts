import type { PanelLayoutNode } from "../layout/PanelLayoutNode.ts"

/** The layout with only those tabs; a group that lost all of them goes, and its split with it. */
export function pruneLayout(
  root: PanelLayoutNode,
  keptTabIds: ReadonlySet<string>
): PanelLayoutNode | null {
  if (root.kind === "primary") return root
  if (root.kind === "group") {
    const tabIds = root.tabIds.filter((tabId) => keptTabIds.has(tabId))
    const [first] = tabIds
    if (first === undefined) return null
    return {
      ...root,
      tabIds,
      activeTabId: keptTabIds.has(root.activeTabId) ? root.activeTabId : first
    }
  }
  const first = pruneLayout(root.first, keptTabIds)
  const second = pruneLayout(root.second, keptTabIds)
  return first && second ? { ...root, first, second } : (first ?? second)
}
