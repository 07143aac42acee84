import type { Attrs, Node } from "prosemirror-model"
import type { MarkdownEditorState } from "../editor/MarkdownEditorState.ts"

/** The names of kinds of blocks, but for headings, which have one for each level. */
const blockTypes: Readonly<Record<string, string>> = {
  paragraph: "paragraph",
  heading: "heading",
  bullet_list: "bulletList",
  ordered_list: "orderedList",
  blockquote: "blockquote",
  code_block: "codeBlock",
  source_block: "sourceBlock",
  math_display: "math",
  table: "table",
  horizontal_rule: "horizontalRule"
}

/** Nodes that have a block type. */
export const BLOCK_NODE_TYPES: ReadonlySet<string> = new Set(Object.keys(blockTypes))

/** Nodes that only hold blocks: what is in them tells the type. */
export const CONTAINER_BLOCK_TYPES: ReadonlySet<string> = new Set(["bullet_list", "ordered_list"])

export function normalizeBlockType(name: string, attrs: Attrs): string {
  return name === "heading" ? `heading${attrs.level as number}` : (blockTypes[name] ?? name)
}

export interface BlockTypeOptions {
  /** The paragraphs of lists and quotes have no type of their own. */
  readonly skipNestedParagraphs?: boolean
}

export function getBlockTypeFromNode(
  node: Node,
  parent: Node | null,
  { skipNestedParagraphs = false }: BlockTypeOptions = {}
): string | null {
  const { name } = node.type
  if (name === "list_item" && parent) return normalizeBlockType(parent.type.name, parent.attrs)
  const isNested = parent?.type.name === "blockquote" || parent?.type.name === "list_item"
  if (skipNestedParagraphs && name === "paragraph" && isNested) return null
  return BLOCK_NODE_TYPES.has(name) ? normalizeBlockType(name, node.attrs) : null
}

const skipNested = { skipNestedParagraphs: true }

/** The kind of the innermost block around the start of the selection. */
export function getCurrentBlockType({ state }: MarkdownEditorState): string {
  const { $from } = state.selection
  for (let depth = $from.depth; depth > 0; depth--) {
    const type = getBlockTypeFromNode($from.node(depth), $from.node(depth - 1), skipNested)
    if (type) return type
  }
  return "paragraph"
}

export function hasSingleBlockType({ state: { doc, selection } }: MarkdownEditorState): boolean {
  let found: string | null = null
  let isSingle = true
  doc.nodesBetween(selection.from, selection.to, (node, _position, parent) => {
    if (!isSingle) return false
    if (CONTAINER_BLOCK_TYPES.has(node.type.name)) return true
    const type = getBlockTypeFromNode(node, parent, skipNested)
    if (type === null) return true
    found ??= type
    isSingle = found === type
    return isSingle && node.type.name !== "list_item"
  })
  return isSingle
}
