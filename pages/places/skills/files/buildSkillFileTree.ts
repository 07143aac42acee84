/*
 * Has the shared directory editor build a tree from bare paths, with empty contents, then converts
 * its nodes from the top down into those of the skill tree.
 */
import {
  buildDirectoryEditorFileTree,
  type EditorTreeNode
} from "../../../base/directory-editor/index.ts"
import type { SkillFileTreeEntry } from "./skillFileTree.ts"

export interface SkillFileTreeNode {
  readonly entry: SkillFileTreeEntry
  readonly children: readonly SkillFileTreeNode[]
}

/** The folders and files in which some paths lie. */
export const buildSkillFileTree = (paths: readonly string[]): SkillFileTreeNode[] =>
  buildDirectoryEditorFileTree(paths.map((path) => ({ path, content: "" }))).map(toSkillNode)

/**
 * What is not a file becomes a "page". The path serves twice, as key and as absolute path.
 */
function toSkillNode(node: EditorTreeNode): SkillFileTreeNode {
  const { path, name } = node
  const type = node.type === "file" ? "file" : "page"
  return {
    entry: { type, absolutePath: path, path, label: name },
    children: node.type === "file" ? [] : node.children.map(toSkillNode)
  }
}
