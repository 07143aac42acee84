import { FileTree } from "@pierre/trees"
import { createChangeDecorations } from "./changeDecorations.ts"
import { toRowPath, type FileTreeEntry } from "./FileTreeEntry.ts"
import { OwnedTreeState } from "./OwnedTreeState.ts"
import { createRowDescriptions } from "./treeRows.ts"

export const ROW_HEIGHT_PX = 28

export interface TreeBeginning {
  readonly entries: readonly FileTreeEntry[]
  readonly expandedPaths: readonly string[]
  readonly joinsLoneFolders: boolean
  /** Under this name parts of the rows' names are marked. */
  readonly highlightName: string
}

export type Tree = ReturnType<typeof createTree>

/** The tree, and what goes with it for as long as it is there. */
export function createTree({
  entries,
  expandedPaths,
  joinsLoneFolders,
  highlightName
}: TreeBeginning) {
  const owned = new OwnedTreeState()
  const decorations = createChangeDecorations(entries)
  const model = new FileTree({
    paths: entries.map(toRowPath),
    initialExpandedPaths: expandedPaths.map((path) => `${path}/`),
    // A folder whose content is still to come would change its row a moment after it was opened.
    flattenEmptyDirectories: joinsLoneFolders,
    itemHeight: ROW_HEIGHT_PX,
    icons: { set: "standard", colored: false },
    renderRowDecoration: decorations.render,
    onSelectionChange: owned.tellSelection,
    unsafeCSS: `
      ::highlight(${highlightName}) { background-color: var(--bg-marker); }
      [data-item-selected=true] { box-shadow: inset 0 0 0 1px var(--border-darker); }
      [data-item-section=decoration] { min-width: max-content; }
    `
  })
  return { model, owned, decorations, describeRows: createRowDescriptions() }
}
