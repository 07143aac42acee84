/*
 * Filters a tree of navigation nodes by a query and sorts each level, from the deepest up. The
 * nodes are left unchanged; new items point to them.
 */
import { fuzzyMatch, sortFileNavigationItems } from "../../../base/design-system/index.ts"
import {
  getFileNavigationPathKey,
  type FileNavigationNode
} from "../../../parts/knowledge/index.ts"

export interface KnowledgeTreeItem {
  readonly node: FileNavigationNode
  readonly children: readonly KnowledgeTreeItem[]
}

/** What answers a query, with the folders around it. */
export function buildKnowledgeTreeItems(
  nodes: readonly FileNavigationNode[],
  query: string,
  /** "updated_desc" puts the newest first. */
  sortBy: string
): readonly KnowledgeTreeItem[] {
  const kept = nodes.flatMap((node) => {
    const { label, path, updatedAt } = node.entry
    // Children come first, since one that is kept also keeps its folder. The reverse does not
    // hold: a folder that matches by its own label loses the children that do not.
    const children = buildKnowledgeTreeItems(node.children, query, sortBy)
    const isKept = query === "" || children.length > 0 || fuzzyMatch(query, label) !== null
    if (!isKept) return []
    const item: KnowledgeTreeItem = { node, children }
    const name = getFileNavigationPathKey(path)
    const isByTime = sortBy === "updated_desc" && updatedAt !== null
    return [{ item, name, title: label, ...(isByTime && { updatedAt: updatedAt.toISOString() }) }]
  })
  return sortFileNavigationItems(kept, sortBy).map(({ item }) => item)
}
