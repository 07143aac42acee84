/*
 * Brings the tree's model in line with a new `entries` array before the browser paints.
 * Decorations take the entries first. Then the model either gets its own composition set again,
 * when paths and kinds are unchanged, or has its paths reset with the expanded ones carried over.
 */
import type { FileTree } from "@pierre/trees"
import { useLayoutEffect, useRef } from "react"
import type { Tree } from "./createTree.ts"
import { toRowPath, type FileTreeEntry } from "./FileTreeEntry.ts"

/** Lets a tree show other entries than it began with. Folders that are open stay open. */
export function useShownEntries(
  { model, owned, decorations }: Tree,
  entries: readonly FileTreeEntry[]
): void {
  const shownEntries = useRef(entries)
  useLayoutEffect(() => {
    // Compares by reference, so the first run does nothing: the tree already began with these
    // entries.
    if (shownEntries.current === entries) return
    decorations.update(entries)
    const paths = entries.map(toRowPath)
    if (hasSamePaths(shownEntries.current, entries)) model.setComposition(model.getComposition())
    else {
      owned.quietly(() =>
        model.resetPaths(paths, { initialExpandedPaths: findExpandedPaths(model) })
      )
    }
    shownEntries.current = entries
  }, [entries, model, owned, decorations])
}

/**
 * Order counts: the same entries in another order lead to a reset.
 */
function hasSamePaths(a: readonly FileTreeEntry[], b: readonly FileTreeEntry[]): boolean {
  return (
    a.length === b.length &&
    a.every(({ path, kind }, index) => path === b[index]!.path && kind === b[index]!.kind)
  )
}

function findExpandedPaths(model: FileTree): string[] {
  return model
    .getVisibleRows(0, model.getVisibleCount())
    .filter(({ isExpanded }) => isExpanded)
    .map(({ path }) => path)
}
