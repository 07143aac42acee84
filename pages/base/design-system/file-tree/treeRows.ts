import type { FileTree } from "@pierre/trees"
import { toEntryPath } from "./FileTreeEntry.ts"
import { rowNameRanges, type NameRange } from "./rowNameRanges.ts"

export type TreeModel = Pick<FileTree, "getItem">

export interface FileTreeMenuItem {
  readonly path: string
  readonly kind: "file" | "directory"
}

const ROWS = "[data-type=item][data-item-path]"

/** The row under an event, which looks as if it came from the whole tree. */
export function findContextMenuItem(event: Event): FileTreeMenuItem | null {
  for (const element of event.composedPath()) {
    const path = element instanceof HTMLElement && element.dataset["itemPath"]
    if (!path) continue
    const isFolder = element.dataset["itemType"] === "folder"
    return { path: toEntryPath(path), kind: isFolder ? "directory" : "file" }
  }
  return null
}

/** Whether a row can be in sight. */
export function hasExpandedAncestors(model: TreeModel, path: string): boolean {
  const entryPath = toEntryPath(path)
  for (let end = entryPath.lastIndexOf("/"); end > 0; end = entryPath.lastIndexOf("/", end - 1)) {
    const folder = model.getItem(entryPath.slice(0, end + 1))
    if (!folder?.isDirectory() || !(folder as { isExpanded: () => boolean }).isExpanded()) {
      return false
    }
  }
  return true
}

/**
 * Says of each row what its mark means. Rows are used again for other files: what was said of the last one
 * goes, what others have said stays.
 */
export function createRowDescriptions() {
  const described = new Map<HTMLElement, string>()
  return (tree: ParentNode, ignoredDescription: string | undefined): void => {
    for (const row of tree.querySelectorAll<HTMLElement>(ROWS)) {
      const mark = row.querySelector<HTMLElement>("[data-item-section=decoration] [title]")
      const isIgnored = row.dataset["itemGitStatus"] === "ignored"
      const description = mark?.title || (isIgnored ? ignoredDescription : undefined)
      const last = described.get(row)
      if (description === last) continue
      for (const name of ["aria-description", "title"]) {
        if (description) row.setAttribute(name, description)
        else if (row.getAttribute(name) === last) row.removeAttribute(name)
      }
      if (description) described.set(row, description)
      else described.delete(row)
    }
    for (const row of described.keys()) if (!row.isConnected) described.delete(row)
  }
}

/** Marks parts of names, for all rows together. By the entry paths of the rows. */
export function highlightNames(
  tree: ParentNode,
  name: string,
  ranges: ReadonlyMap<string, NameRange> | undefined
): void {
  if (!ranges?.size) {
    CSS.highlights.delete(name)
    return
  }
  const places: Range[] = []
  for (const row of tree.querySelectorAll<HTMLElement>(ROWS)) {
    const range = ranges.get(toEntryPath(row.dataset["itemPath"]!))
    const content = range && row.querySelector("[data-item-section=content]")
    if (content) places.push(...rowNameRanges(content, range))
  }
  CSS.highlights.set(name, new Highlight(...places))
}
