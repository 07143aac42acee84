import { Schema } from "effect"

/** In pixels from the top left corner. */
export const ScrollPosition = Schema.Struct({ top: Schema.Finite, left: Schema.Finite })
export type ScrollPosition = typeof ScrollPosition.Type

/** How the tree of a workspace was left. Paths go from its folder, with "/" between the names. */
export const FilesViewState = Schema.Struct({
  /** In the order in which they were expanded. */
  expandedPaths: Schema.Array(Schema.String),
  selectedPaths: Schema.Array(Schema.String),
  preferredTreeWidthRem: Schema.Finite,
  treeScroll: ScrollPosition
})
export type FilesViewState = typeof FilesViewState.Type

export const FilesViewUpdate = Schema.Union([
  Schema.TaggedStruct("SetFolderExpansion", { path: Schema.String, expanded: Schema.Boolean }),
  Schema.TaggedStruct("SetSelection", { paths: Schema.Array(Schema.String) }),
  Schema.TaggedStruct("SetTreeWidth", { widthRem: Schema.Finite }),
  Schema.TaggedStruct("SetTreeScroll", { position: ScrollPosition })
])
export type FilesViewUpdate = typeof FilesViewUpdate.Type

export function createFilesViewState(): FilesViewState {
  return {
    expandedPaths: [],
    selectedPaths: [],
    preferredTreeWidthRem: 16,
    treeScroll: { top: 0, left: 0 }
  }
}
