/*
 * Flattens the nested nodes into the list of rows that are in sight, leaving out what lies in
 * closed directories. While a name is being typed, a pending row is put in at the place where the
 * field belongs.
 */
import type { EditorEntry } from "../EditorFile.ts"
import type { PendingTreeEntry } from "../paths/pendingEntry.ts"
import type { EditorTreeNode } from "./buildDirectoryEditorFileTree.ts"

export type TreeRow = NodeRow | PendingRow

export interface NodeRow {
  readonly type: "node"
  readonly key: string
  readonly node: EditorTreeNode
  /** Among those that lie beside it, from 1. */
  readonly position: number
  readonly siblingCount: number
}

/** Where something is typed into the tree. */
export interface PendingRow {
  readonly type: "pending"
  readonly key: "pending"
  readonly depth: number
}

export const toEntry = ({ type, path }: EditorTreeNode): EditorEntry => ({ entryType: type, path })

/** A file and a directory may have the same path. */
export const keyOfEntry = ({ entryType, path }: EditorEntry): string => `${entryType}:${path}`

/** The rows in sight, from the top. */
export function listTreeRows(
  nodes: readonly EditorTreeNode[],
  closedPaths: ReadonlySet<string>,
  pendingEntry: PendingTreeEntry | null
): TreeRow[] {
  const rows: TreeRow[] = []
  // Is false or undefined-free text: when nothing is renamed it is false, which equals no row's
  // key.
  const renamedKey =
    pendingEntry?.targetPath !== undefined &&
    keyOfEntry({ entryType: pendingEntry.entryType, path: pendingEntry.targetPath })
  const addChildren = (
    siblings: readonly EditorTreeNode[],
    parentPath: string,
    depth: number
  ): void => {
    // A new entry is typed above its future siblings. If the parent is closed, its children are
    // never visited and no pending row appears.
    if (pendingEntry?.mode === "create" && pendingEntry.parentPath === parentPath) {
      rows.push({ type: "pending", key: "pending", depth })
    }
    for (const [index, node] of siblings.entries()) {
      const key = keyOfEntry(toEntry(node))
      // The field replaces the renamed row, but the children of an open directory still follow
      // below it.
      if (key === renamedKey) rows.push({ type: "pending", key: "pending", depth })
      else {
        const siblingCount = siblings.length
        // Positions count nodes only, so a pending row for a new entry does not shift them.
        rows.push({ type: "node", key, node, position: index + 1, siblingCount })
      }
      if (node.type === "directory" && !closedPaths.has(node.path)) {
        addChildren(node.children, node.path, depth + 1)
      }
    }
  }
  addChildren(nodes, "", 0)
  return rows
}
