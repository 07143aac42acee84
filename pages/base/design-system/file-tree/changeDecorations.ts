/*
 * Gives rows of the tree a coloured letter for the change of their entry, with the change's
 * description as its title. `render` and `update` share one map from row path to change, which
 * `update` replaces as a whole. So the renderer that a tree was given once answers from the latest
 * entries.
 */
import type { FileTreeRowDecorationRenderer } from "@pierre/trees"
import { toRowPath, type FileTreeChange, type FileTreeEntry } from "./FileTreeEntry.ts"

/** The letters are those of version control, the same in all languages. */
const FILE_TREE_CHANGE_PRESENTATION = {
  added: { label: "A", color: "var(--text-basic-green)" },
  modified: { label: "M", color: "var(--text-basic-yellow)" },
  renamed: { label: "R", color: "var(--text-basic-blue)" },
  deleted: { label: "D", color: "var(--text-basic-red)" }
} as const

export type FileTreeChangeKind = keyof typeof FILE_TREE_CHANGE_PRESENTATION

export interface ChangeDecorations {
  readonly render: FileTreeRowDecorationRenderer
  readonly update: (entries: readonly FileTreeEntry[]) => void
}

/** The marks of changed files and folders. */
export function createChangeDecorations(entries: readonly FileTreeEntry[]): ChangeDecorations {
  let changes = mapChanges(entries)
  return {
    render: ({ item }) => {
      const change = changes.get(item.path)
      if (!change) return null
      const { label, color } = FILE_TREE_CHANGE_PRESENTATION[change.kind]
      return { text: label, title: change.description, parts: [{ text: label, color }] }
    },
    // Only swaps the map: a mark already drawn stays until the tree calls `render` again.
    update: (entries) => {
      changes = mapChanges(entries)
    }
  }
}

function mapChanges(entries: readonly FileTreeEntry[]): ReadonlyMap<string, FileTreeChange> {
  const changes = new Map<string, FileTreeChange>()
  // Keyed as the tree names its rows, since `render` looks up `item.path`. Of two entries with one
  // path, the later counts.
  for (const entry of entries) if (entry.change) changes.set(toRowPath(entry), entry.change)
  return changes
}
