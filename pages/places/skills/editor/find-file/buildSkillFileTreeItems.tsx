/*
 * Turns the nodes of a file tree into items with icons, narrowed to a query and sorted on each
 * level. Children are done before their folder, because whether a folder stays depends on what is
 * left in it.
 */
import type { ReactElement } from "react"
import {
  fuzzyMatch,
  IconFile,
  IconFolder,
  sortFileNavigationItems
} from "../../../../base/design-system/index.ts"
import type { SkillFileTreeNode } from "../../files/buildSkillFileTree.ts"
import type { SkillFileTreeEntry } from "../../files/skillFileTree.ts"

export interface SkillFileTreeItem {
  readonly entry: SkillFileTreeEntry
  readonly icon: ReactElement
  readonly children: readonly SkillFileTreeItem[]
}

/** What answers the query, with the folders around it. All of it without a query. */
export function buildSkillFileTreeItems(
  nodes: readonly SkillFileTreeNode[],
  query: string,
  sortBy: string
): SkillFileTreeItem[] {
  const kept = nodes.flatMap(({ entry, children }) => {
    const items = buildSkillFileTreeItems(children, query, sortBy)
    // A folder whose own name answers stays as well, but without the children that do not. The
    // match is compared with null, so that a score of 0 still counts as an answer.
    const isKept = !query || items.length > 0 || fuzzyMatch(query, entry.label) !== null
    if (!isKept) return []
    const item = { entry, icon: drawIcon(entry), children: items }
    return [{ item, name: entry.path, title: entry.label, updatedAt: entry.updatedAt }]
  })
  return sortFileNavigationItems(kept, sortBy).map(({ item }) => item)
}

const drawIcon = ({ type }: SkillFileTreeEntry): ReactElement =>
  type === "page" ? (
    <IconFolder aria-hidden size={16} data-testid="skill-file-folder-icon" />
  ) : (
    <IconFile aria-hidden size={16} data-testid="skill-file-icon" />
  )
